import { useRef } from 'react'
import { useTranslation } from '@/i18n'
import { toast } from '@/ui/toast'
import { spliced } from '@/ui/spliced'
import { renewCopies, reorderStudyListItems } from '../service'
import type { StudyListItem } from '../types'
import type { OpenList } from './useStudyList'

const inOrder = (items: StudyListItem[], ids: number[]) =>
  [...items].sort((a, b) => ids.indexOf(a.id) - ids.indexOf(b.id))

/**
 * Moves an item: the new order shows at once and is then saved. The orders go out one after another, and of
 * those that wait only the newest, since each holds the whole list.
 */
export function useItemOrder({
  list: { slug },
  items,
  change,
  renew,
}: OpenList & { items: StudyListItem[] }) {
  const { t } = useTranslation()
  const sending = useRef(Promise.resolve())
  const wanted = useRef<number[]>(undefined)
  const saved = useRef<number[]>([])

  const save = async (ids: number[]) => {
    if (wanted.current !== ids) return
    try {
      const { success } = await reorderStudyListItems(
        slug,
        ids.flatMap((id, order) => (id > 0 ? { id, order } : [])),
      )
      if (!success) throw new Error('The new order was refused')
      saved.current = ids
      if (wanted.current === ids) await renewCopies(slug)
      toast.success(t('studyLists:reorderSuccess'))
    } catch {
      toast.error(t('studyLists:reorderError'))
      if (wanted.current === ids) {
        change((list) => ({ items: inOrder(list.items ?? [], saved.current) }))
        renew()
      }
    }
    if (wanted.current === ids) wanted.current = undefined
  }

  return (from: number, to: number) => {
    const ids = items.map(({ id }) => id)
    if (!wanted.current) saved.current = ids
    const moved = spliced(spliced(ids, from, 1), to, 0, ids[from]!)
    wanted.current = moved
    change((list) => ({ items: inOrder(list.items ?? [], moved) }))
    sending.current = sending.current.then(() => save(moved))
  }
}
