import { X } from 'lucide-react'
import { Button } from '@/ui/Button'
import { LessonChoice } from './LessonChoice'

type ChosenLesson = { id: number; name: string } | null

interface LessonFilterProps {
  lesson: ChosenLesson
  /** Changes the list's filter and returns to page 1. */
  filter: (part: { lesson: ChosenLesson }) => void
  /** Changes it on the page that is open. */
  change: (part: { lesson: ChosenLesson }) => void
  /** Empties all filters; without it there is no such button. */
  onClear?: false | (() => void)
}

/** The head of a list's filters, with the lesson as the first of them. */
export const LessonFilter = ({ lesson, filter, change, onClear }: LessonFilterProps) => (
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
        chosen ? filter({ lesson: { id: chosen.id, name: chosen.name } }) : change({ lesson: null })
      }
    />
  </div>
)
