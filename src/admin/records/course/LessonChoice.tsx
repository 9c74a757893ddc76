import { Filter, X } from 'lucide-react'
import { useState } from 'react'
import type { AdminLesson } from './types'
import { Button } from '@/ui/Button'
import { Dialog } from '@/ui/Dialog'
import { useLessonTree } from './lessonTree'
import { LessonTree } from './LessonTreePicker'

interface LessonDrawerProps {
  open: boolean
  selectedLessonId: number | null | undefined
  onChoose: (lesson: AdminLesson) => void
  onClose: () => void
}

/**
 * A drawer in which users choose a lesson. The courses load when it first opens. The search and the
 * expanded rows stay when it closes.
 */
export function LessonDrawer(props: LessonDrawerProps) {
  const [wasOpened, setWasOpened] = useState(props.open)
  if (props.open && !wasOpened) setWasOpened(true)
  return wasOpened && <Drawer {...props} />
}

function Drawer({ open, selectedLessonId, onChoose, onClose }: LessonDrawerProps) {
  const tree = useLessonTree()
  return (
    <Dialog open={open} isDrawer title="Chọn bài học" onClose={onClose}>
      <LessonTree
        tree={tree}
        selectedLessonId={selectedLessonId}
        onLessonClick={(lesson) => {
          onChoose(lesson)
          onClose()
        }}
      />
    </Dialog>
  )
}

interface LessonChoiceProps {
  lesson: Pick<AdminLesson, 'id' | 'name'> | null
  onChange: (lesson: AdminLesson | null) => void
}

/** Shows the chosen lesson, with buttons to change and to remove it. */
export function LessonChoice({ lesson, onChange }: LessonChoiceProps) {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <div className="flex flex-wrap items-center gap-3">
      {lesson && (
        <p className="flex flex-wrap items-center gap-1">
          Bài học: <b>{lesson.name}</b>
          <Button look="quiet" className="text-sm" onClick={() => onChange(null)}>
            <X aria-hidden className="size-4" /> Xóa
          </Button>
        </p>
      )}
      <Button look="secondary" onClick={() => setIsOpen(true)}>
        <Filter aria-hidden className="size-5" /> Chọn bài học
      </Button>
      <LessonDrawer
        open={isOpen}
        selectedLessonId={lesson?.id}
        onChoose={onChange}
        onClose={() => setIsOpen(false)}
      />
    </div>
  )
}
