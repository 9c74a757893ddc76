import {
  ArrowUpDown,
  FileJson,
  Languages,
  Layers,
  LoaderCircle,
  MessageSquareText,
  Pencil,
  Plus,
  Trash2,
} from 'lucide-react'
import { memo } from 'react'
import { scrollIfNew } from '@/admin/kit/newRows'
import type { AdminTopic } from '@/admin/records/course/types'
import { Button } from '@/ui/Button'
import { LessonRow } from './LessonRow'
import { CoursePartHeader, RowButton } from './rowParts'
import type { OpenDialog } from './StructureDialogs'
import type { StructureActions } from './useStructure'

interface TopicRowProps {
  topic: AdminTopic
  isOpen: boolean
  onToggle: (id: number) => void
  isReordering: boolean
  isSavingOrder: boolean
  hidesButtons: boolean
  actions: StructureActions
  open: OpenDialog
}

/** Memoized, because a course may have hundreds of topics. */
export const TopicRow = memo(function TopicRow({
  topic,
  isOpen,
  onToggle,
  isReordering,
  isSavingOrder,
  hidesButtons,
  actions,
  open,
}: TopicRowProps) {
  const { id } = topic
  const lessons = topic.lessons ?? []
  const sentences = topic.sentences ?? []
  return (
    <li ref={scrollIfNew(topic)} className="rounded-xl border border-line bg-slate-50">
      <CoursePartHeader
        coursePart={topic}
        badge="Topic"
        summary={`${lessons.length} bài học (${sentences.length} câu)`}
        isOpen={isOpen}
        onToggle={() => onToggle(id)}
      >
        <RowButton
          icon={Plus}
          onClick={() => {
            if (!isOpen) onToggle(id)
            open({ dialog: 'lesson', topicId: id })
          }}
        >
          Lesson
        </RowButton>
        <RowButton icon={Layers} onClick={() => open({ dialog: 'lesson-set', topic })}>
          Tạo bộ bài học
        </RowButton>
        <RowButton icon={FileJson} onClick={() => open({ dialog: 'import', topic })}>
          Import EE
        </RowButton>
        <RowButton
          icon={MessageSquareText}
          onClick={() => open({ dialog: 'items', kind: 'sentence', topic })}
        >
          Quản lý câu
        </RowButton>
        <RowButton
          icon={Languages}
          onClick={() => open({ dialog: 'items', kind: 'vocabulary', topic })}
        >
          Quản lý từ
        </RowButton>
        <RowButton
          icon={ArrowUpDown}
          className={isReordering ? '!bg-slate-300' : ''}
          disabled={isSavingOrder}
          onClick={() => actions.setReorderingTopicId(isReordering ? null : id)}
        >
          {isReordering ? 'Hủy sắp xếp' : 'Sắp xếp'}
        </RowButton>
        <RowButton
          icon={Pencil}
          onClick={() => open({ dialog: 'topic', topic, unitId: topic.unit_id! })}
        >
          Sửa
        </RowButton>
        <RowButton
          icon={Trash2}
          className="!text-red-700"
          onClick={() => open({ dialog: 'delete', kind: 'topic', record: topic })}
        >
          Xóa
        </RowButton>
      </CoursePartHeader>
      {isOpen && (
        <div className="space-y-2 px-3 pb-3 sm:pl-8">
          {isReordering && (
            <div className="flex flex-wrap items-center justify-between gap-3 rounded-xl bg-blue-50 p-3 text-sm">
              <p>
                <b>Chế độ sắp xếp:</b> Sử dụng các nút mũi tên để di chuyển bài học lên/xuống
              </p>
              <Button disabled={isSavingOrder} onClick={() => actions.saveLessonOrder(topic)}>
                {isSavingOrder && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
                {isSavingOrder ? 'Đang lưu...' : 'Lưu thứ tự'}
              </Button>
            </div>
          )}
          {lessons.length ? (
            <ul className="space-y-2">
              {lessons.map((lesson, index) => (
                <LessonRow
                  key={lesson.id}
                  {...{ lesson, index, topic, isReordering, isSavingOrder, hidesButtons }}
                  {...{ actions, open }}
                />
              ))}
            </ul>
          ) : (
            <p className="p-2 text-sm text-slate-600">Chưa có bài học nào</p>
          )}
        </div>
      )}
    </li>
  )
})
