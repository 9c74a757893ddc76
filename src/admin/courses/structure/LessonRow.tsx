import { Pencil, Power, Sparkles, Trash2 } from 'lucide-react'
import { Badge, Thumbnail } from '@/admin/kit/parts'
import type { AdminLesson, AdminTopic } from '@/admin/records/course/types'
import { useAction } from '@/ui/action'
import { SafeLink } from '@/ui/SafeLink'
import { MoveButtons } from '../MoveButtons'
import { getContentLinks } from './contentLinks'
import { RowButton } from './rowParts'
import type { OpenDialog } from './StructureDialogs'
import type { StructureActions } from './useStructure'

interface LessonRowProps {
  lesson: AdminLesson
  index: number
  topic: AdminTopic
  /** Whether the lessons of this topic are being reordered. */
  isReordering: boolean
  isSavingOrder: boolean
  hidesButtons: boolean
  actions: StructureActions
  open: OpenDialog
}

const linkClass = 'font-medium text-link underline wrap-anywhere'

export function LessonRow({
  lesson,
  index,
  topic,
  isReordering,
  isSavingOrder,
  hidesButtons,
  actions: { moveLesson, toggleLesson },
  open,
}: LessonRowProps) {
  const [toggle, toggling] = useAction(() => toggleLesson(lesson))
  const { name, type, order, description, duration, is_active, thumbnail } = lesson
  const links = getContentLinks(lesson)
  return (
    <li
      aria-label={name}
      className="flex flex-wrap items-center gap-3 rounded-xl border border-line bg-white p-3"
    >
      {isReordering && (
        <span className="flex flex-col">
          <MoveButtons
            labels={{ up: `Chuyển ${name} lên`, down: `Chuyển ${name} xuống` }}
            index={index}
            count={topic.lessons!.length}
            disabled={isSavingOrder}
            onMove={(offset) => moveLesson(topic.id, index, offset)}
          />
        </span>
      )}
      {thumbnail && <Thumbnail of={thumbnail} />}
      <div className="min-w-0 grow basis-44 space-y-1">
        <p className="flex flex-wrap items-center gap-2">
          <b className="font-semibold wrap-anywhere">{name}</b>
          <Badge tone="blue">{type || 'Lesson'}</Badge>
          <Badge tone="grey">#{order || 1}</Badge>
        </p>
        {description && <p className="text-sm text-slate-600">{description}</p>}
        <p className="flex flex-wrap items-center gap-x-3 text-sm">
          {Boolean(duration) && <span>{duration} phút</span>}
          {links ? (
            <span>
              <SafeLink href={links.editAddress} className={linkClass}>
                {links.name}
              </SafeLink>
              {' | '}
              <SafeLink href={links.learnerAddress} className={linkClass}>
                Học thử
              </SafeLink>
            </span>
          ) : (
            <i className="text-red-700">Chưa có nội dung</i>
          )}
          <span className={is_active ? 'text-green-800' : 'text-slate-600'}>
            {is_active ? 'Hoạt động' : 'Không hoạt động'}
          </span>
        </p>
      </div>
      {!hidesButtons && (
        <div className="flex flex-wrap gap-2">
          <RowButton
            icon={Power}
            className={is_active ? '!text-green-800' : '!text-slate-600'}
            disabled={toggling}
            onClick={toggle}
          >
            {is_active ? 'Tắt' : 'Bật'}
          </RowButton>
          <RowButton
            icon={Pencil}
            // A form opened while the status is changing would save the old status again.
            disabled={toggling}
            onClick={() => open({ dialog: 'lesson', lesson, topicId: topic.id })}
          >
            Sửa
          </RowButton>
          <RowButton
            icon={Sparkles}
            onClick={() => open({ dialog: 'generate', lesson, topicId: topic.id })}
          >
            AI
          </RowButton>
          <RowButton
            icon={Trash2}
            className="!text-red-700"
            onClick={() => open({ dialog: 'delete', kind: 'lesson', record: lesson })}
          >
            Xóa
          </RowButton>
        </div>
      )}
    </li>
  )
}
