import {
  type Active,
  type CollisionDetection,
  DndContext,
  KeyboardSensor,
  type Over,
  PointerSensor,
  closestCenter,
  pointerWithin,
  useSensor,
  useSensors,
} from '@dnd-kit/core'
import {
  SortableContext,
  sortableKeyboardCoordinates,
  useSortable,
  verticalListSortingStrategy,
} from '@dnd-kit/sortable'
import { CSS } from '@dnd-kit/utilities'
import { GripVertical } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import type { StudyListItem } from '../types'

/** What is dropped beside the list stays where it was. The keyboard has no pointer to be beside it. */
const findPlace: CollisionDetection = (drag) =>
  (drag.pointerCoordinates ? pointerWithin : closestCenter)(drag)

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
  return (
    <li
      ref={row.setNodeRef}
      style={{ transform: CSS.Translate.toString(row.transform), transition: row.transition }}
      className={row.isDragging ? 'relative z-10 rounded-xl bg-blue-50 shadow-lg' : ''}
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
