import { useRef } from 'react'
import { useTranslation } from '@/i18n'
import { toast } from '@/ui/toast'
import { toSpliced } from '@/ui/toSpliced'
import { hasItem } from '../listAction'
import { renewCopies, reorderStudyListItems } from '../service'
import type { StudyListItem } from '../types'
import type { OpenList } from './useStudyList'

/** What the order doesn't hold comes last, as new items do. */
function inOrder(items: StudyListItem[], order: StudyListItem[]) {
  const placeOf = (item: StudyListItem) => {
    const place = order.findIndex(
      (one) => one.id === item.id || (one.id < 0 && hasItem([item], one)),
    )
    return place < 0 ? order.length : place
  }
  return [...items].sort((a, b) => placeOf(a) - placeOf(b))
}

/**
 * Moves an item: the new order shows at once and is then saved. The orders go out one after another, and of
 * those that wait only the newest, since each holds the whole list.
 */
export function useItemOrder({
  list: { slug },
  items,
  ask,
  change,
  refreshSilently,
}: OpenList & { items: StudyListItem[] }) {
  const { t } = useTranslation()
  const sending = useRef(Promise.resolve())
  const wanted = useRef<StudyListItem[]>(undefined)
  const saved = useRef<StudyListItem[]>([])

  const show = (order: StudyListItem[], stored?: StudyListItem[] | null) =>
    change((list) => ({ items: inOrder(stored ?? list.items ?? [], order) }))

  const save = async (order: StudyListItem[]) => {
    const isNewest = () => wanted.current === order
    if (!isNewest()) return
    try {
      const isIdMissing = order.some(({ id }) => id < 0)
      const stored = isIdMissing ? (await ask())?.items : undefined
      if (!isNewest()) return
      // A load that began earlier would bring the old order back: after a change it begins anew.
      show(order, stored)
      const sent = inOrder(stored ?? order, order)
      const { success } = await reorderStudyListItems(
        slug,
        sent.map(({ id }, place) => ({ id, order: place })),
      )
      if (!success) throw new Error('The new order was refused')
      saved.current = sent
      if (isNewest()) await renewCopies(slug)
      toast.success(t('studyLists:reorderSuccess'))
    } catch {
      toast.error(t('studyLists:reorderError'))
      if (isNewest()) {
        show(saved.current)
        refreshSilently()
      }
    }
    if (isNewest()) wanted.current = undefined
  }

  return (from: number, to: number) => {
    if (!wanted.current) saved.current = items
    const moved = toSpliced(toSpliced(items, from, 1), to, 0, items[from]!)
    wanted.current = moved
    show(moved)
    sending.current = sending.current.then(() => save(moved))
  }
}
