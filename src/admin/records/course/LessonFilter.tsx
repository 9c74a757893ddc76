import { X } from 'lucide-react'
import { Button } from '@/ui/Button'
import { LessonChoice } from './LessonChoice'

type ChosenLesson = { id: number; name: string } | null

interface LessonFilterProps {
  lesson: ChosenLesson
  /** Changes the list's filter and returns to page 1. */
  filterFromFirstPage: (part: { lesson: ChosenLesson }) => void
  /** Changes the filter and stays on the current page. */
  filterOnSamePage: (part: { lesson: ChosenLesson }) => void
  /** Clears all filters. Without this function, there is no button for it. */
  onClear?: false | (() => void)
}

/** The heading above a list's filters, with the filter for a lesson beside it. */
export const LessonFilter = ({
  lesson,
  filterFromFirstPage,
  filterOnSamePage,
  onClear,
}: LessonFilterProps) => (
  <div className="mb-3 flex flex-wrap items-center gap-3">
    <h2 className="grow text-lg font-semibold">Bộ lọc</h2>
    {onClear && (
      <Button look="quiet" onClick={onClear}>
        <X aria-hidden className="size-4" /> Xóa tất cả
      </Button>
    )}
    <LessonChoice
      lesson={lesson}
      onChange={(chosen) =>
        chosen
          ? filterFromFirstPage({ lesson: { id: chosen.id, name: chosen.name } })
          : filterOnSamePage({ lesson: null })
      }
    />
  </div>
)
