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

/** What is dropped beside the list stays where it was; above and below it, its ends count. */
const findPlace: CollisionDetection = (drag) => {
  const { active, droppableRects, pointerCoordinates: pointer } = drag
  const row = droppableRects.get(active.id)
  const isBeside = pointer && row && (pointer.x < row.left || pointer.x > row.right)
  return isBeside ? [] : closestCenter(drag)
}

/** How far a lifted row is moved. Beyond the list it would make the page longer, which then scrolls on and on. */
function moveWithinList(row: HTMLElement, wanted: number) {
  const list = row.parentElement!
  const toTop = list.offsetTop - row.offsetTop
  const toBottom = toTop + list.offsetHeight - row.offsetHeight
  return Math.min(Math.max(wanted, toTop), toBottom)
}

interface SortableItemsProps {
  items: StudyListItem[]
  onMove: (from: number, to: number) => void
  className: string
  children: (item: StudyListItem, place: number, handle: ReactNode) => ReactNode
}

/** The items as a list that is sorted by mouse, finger or keyboard. */
export function SortableItems({ items, onMove, className, children }: SortableItemsProps) {
  const { t } = useTranslation()
  const sensors = useSensors(
    useSensor(PointerSensor, { activationConstraint: { distance: 4 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates }),
  )
  const placeOf = (row: Active | Over) => items.findIndex(({ id }) => id === row.id)
  const say = ({ active, over }: { active: Active; over?: Over | null }) =>
    `${items[placeOf(active)]?.name ?? ''}: ${placeOf(over ?? active) + 1}/${items.length}`

  return (
    <DndContext
      sensors={sensors}
      collisionDetection={findPlace}
      accessibility={{
        screenReaderInstructions: { draggable: t('studyLists:dragHelp') },
        announcements: { onDragStart: say, onDragOver: say, onDragEnd: say, onDragCancel: say },
      }}
      onDragEnd={({ active, over }) => over && onMove(placeOf(active), placeOf(over))}
    >
      <SortableContext items={items} strategy={verticalListSortingStrategy}>
        <ul className={className}>
          {items.map((item, place) => (
            <SortableRow key={item.id} item={item}>
              {(handle) => children(item, place, handle)}
            </SortableRow>
          ))}
        </ul>
      </SortableContext>
    </DndContext>
  )
}

interface SortableRowProps {
  item: StudyListItem
  children: (handle: ReactNode) => ReactNode
}

function SortableRow({ item, children }: SortableRowProps) {
  const { t } = useTranslation()
  const row = useSortable({ id: item.id })
  const { transform, node, isDragging } = row
  const y =
    isDragging && node.current ? moveWithinList(node.current, transform?.y ?? 0) : transform?.y
  return (
    <li
      ref={row.setNodeRef}
      style={{
        transform: y === undefined ? undefined : `translateY(${y}px)`,
        transition: row.transition,
      }}
      className={isDragging ? 'relative z-10 rounded-xl bg-blue-50 shadow-lg' : ''}
    >
      {children(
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
        </button>,
      )}
    </li>
  )
}
