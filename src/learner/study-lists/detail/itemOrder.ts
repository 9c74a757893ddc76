import { useRef } from 'react'
import { useTranslation } from '@/i18n'
import { toast } from '@/ui/toast'
import { toSpliced } from '@/ui/toSpliced'
import { hasItem } from '../listAction'
import { refreshCachedStudyLists, reorderStudyListItems } from '../service'
import type { StudyListItem } from '../types'
import type { StudyListPageState } from './useStudyList'

/** Sorts `items` like `order`. Items that `order` doesn't contain come last. */
function sortLike(items: StudyListItem[], order: StudyListItem[]) {
  const indexInOrder = (item: StudyListItem) => {
    const index = order.findIndex(
      (orderedItem) =>
        orderedItem.id === item.id || (orderedItem.id < 0 && hasItem([item], orderedItem)),
    )
    return index < 0 ? order.length : index
  }
  return [...items].sort((a, b) => indexInOrder(a) - indexInOrder(b))
}

/**
 * Returns a function that moves an item. The page shows the new order at once, then saves it. If the learner moves
 * several items during a request, only the last order is sent afterwards, because it includes all moves.
 */
export function useItemOrder({
  list: { slug },
  items,
  fetchWithoutShowing,
  updateList,
  refreshSilently,
}: StudyListPageState & { items: StudyListItem[] }) {
  const { t } = useTranslation()
  const saveQueue = useRef(Promise.resolve())
  const latestOrder = useRef<StudyListItem[]>(undefined)
  const savedOrder = useRef<StudyListItem[]>([])

  const showOrder = (order: StudyListItem[], storedItems?: StudyListItem[] | null) =>
    updateList((list) => ({ items: sortLike(storedItems ?? list.items ?? [], order) }))

  const save = async (order: StudyListItem[]) => {
    const isLatestOrder = () => latestOrder.current === order
    if (!isLatestOrder()) return
    try {
      const isIdMissing = order.some(({ id }) => id < 0)
      const storedItems = isIdMissing ? (await fetchWithoutShowing())?.items : undefined
      if (!isLatestOrder()) return
      // `showOrder` also restarts a running reload, because its response may contain the previous order.
      showOrder(order, storedItems)
      const sentOrder = sortLike(storedItems ?? order, order)
      const { success } = await reorderStudyListItems(
        slug,
        sentOrder.map(({ id }, index) => ({ id, order: index })),
      )
      if (!success) throw new Error('The new order was refused')
      savedOrder.current = sentOrder
      if (isLatestOrder()) await refreshCachedStudyLists(slug)
      toast.success(t('studyLists:reorderSuccess'))
    } catch {
      toast.error(t('studyLists:reorderError'))
      if (isLatestOrder()) {
        showOrder(savedOrder.current)
        refreshSilently()
      }
    }
    if (isLatestOrder()) latestOrder.current = undefined
  }

  return (fromIndex: number, toIndex: number) => {
    if (!latestOrder.current) savedOrder.current = items
    const newOrder = toSpliced(toSpliced(items, fromIndex, 1), toIndex, 0, items[fromIndex]!)
    latestOrder.current = newOrder
    showOrder(newOrder)
    saveQueue.current = saveQueue.current.then(() => save(newOrder))
  }
}
