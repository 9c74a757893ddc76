import {
  type Active,
  type CollisionDetection,
  DndContext,
  KeyboardSensor,
  type Over,
  PointerSensor,
  closestCenter,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import {
  SortableContext,
  sortableKeyboardCoordinates,
  useSortable,
  verticalListSortingStrategy,
} from '@dnd-kit/sortable'
import { GripVertical } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import type { StudyListItem } from '../types'

/** An item dropped beside the list returns to its old place. Above or below the list, it moves to the nearest end. */
const findDropTarget: CollisionDetection = (drag) => {
  const { active, droppableRects, pointerCoordinates: pointer } = drag
  const row = droppableRects.get(active.id)
  const isBeside = pointer && row && (pointer.x < row.left || pointer.x > row.right)
  return isBeside ? [] : closestCenter(drag)
}

/** Keeps a dragged row inside its list. Below the list, the row would extend the page and scroll it endlessly. */
function limitOffsetToList(row: HTMLElement, offset: number) {
  const list = row.parentElement!
  const offsetToTop = list.offsetTop - row.offsetTop
  const offsetToBottom = offsetToTop + list.offsetHeight - row.offsetHeight
  return Math.min(Math.max(offset, offsetToTop), offsetToBottom)
}

interface SortableItemsProps {
  items: StudyListItem[]
  onMove: (fromIndex: number, toIndex: number) => void
  className: string
  children: (item: StudyListItem, index: number, dragHandle: ReactNode) => ReactNode
}

export function SortableItems({ items, onMove, className, children }: SortableItemsProps) {
  const { t } = useTranslation()
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 4 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates }),
  )
  const indexOf = (row: Active | Over) => items.findIndex(({ id }) => id === row.id)
  const describePosition = ({ active, over }: { active: Active; over?: Over | null }) =>
    `${items[indexOf(active)]?.name ?? ''}: ${indexOf(over ?? active) + 1}/${items.length}`

  return (
    <DndContext
      sensors={sensors}
      collisionDetection={findDropTarget}
      accessibility={{
        screenReaderInstructions: { draggable: t('studyLists:dragHelp') },
        announcements: {
          onDragStart: describePosition,
          onDragOver: describePosition,
          onDragEnd: describePosition,
          onDragCancel: describePosition,
        },
      }}
      onDragEnd={({ active, over }) => over && onMove(indexOf(active), indexOf(over))}
    >
      <SortableContext items={items} strategy={verticalListSortingStrategy}>
        <ul className={className}>
          {items.map((item, index) => (
            <SortableRow key={item.id} item={item}>
              {(dragHandle) => children(item, index, dragHandle)}
            </SortableRow>
          ))}
        </ul>
      </SortableContext>
    </DndContext>
  )
}

interface SortableRowProps {
  item: StudyListItem
  children: (dragHandle: ReactNode) => ReactNode
}

function SortableRow({ item, children }: SortableRowProps) {
  const { t } = useTranslation()
  const row = useSortable({ id: item.id })
  const { transform, node, isDragging } = row
  const offset =
    isDragging && node.current ? limitOffsetToList(node.current, transform?.y ?? 0) : transform?.y
  const dragHandle = (
    <button
      type="button"
      ref={row.setActivatorNodeRef}
      {...row.attributes}
      {...row.listeners}
      aria-label={`${t('studyLists:dragItem')}: ${item.name ?? ''}`}
      title={t('studyLists:dragItem')}
      className="-ml-1 grid h-12 w-8 shrink-0 cursor-grab touch-none place-items-center rounded-lg text-slate-500 hover:bg-slate-100"
    >
      <GripVertical aria-hidden className="size-5" />
    </button>
  )
  return (
    <li
      ref={row.setNodeRef}
      style={{
        transform: offset === undefined ? undefined : `translateY(${offset}px)`,
        transition: row.transition,
      }}
      className={isDragging ? 'relative z-10 rounded-xl bg-blue-50 shadow-lg' : ''}
    >
      {children(dragHandle)}
    </li>
  )
}
