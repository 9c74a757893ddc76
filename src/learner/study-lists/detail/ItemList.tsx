import { List } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { audioProxyUrl } from '@/api/media'
import { latestOrShown } from '@/api/request'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { KeepHeight } from '@/ui/KeepHeight'
import { EmptyState } from '@/ui/states'
import { useSounds } from '@/ui/useSounds'
import { ConfirmActionModal } from '../ConfirmActionModal'
import { holds, useListAction } from '../listAction'
import { removeStudyListItem, updateStudyListItem } from '../service'
import { type StudyListItem, type StudyListItemForm, itemFields } from '../types'
import { AddFromFavoritesModal } from './AddFromFavoritesModal'
import { ItemRow } from './ItemRow'
import { useItemOrder } from './itemOrder'
import { StudyListItemFormModal } from './StudyListItemFormModal'
import type { OpenList } from './useStudyList'

interface ItemRowsProps {
  items: StudyListItem[]
  canSort: boolean
  onMove: (from: number, to: number) => void
  children: (item: StudyListItem, place: number, handle?: ReactNode) => ReactNode
}

/** A plain list for whoever may not sort it, and until the code for dragging is there. */
function ItemRows({ items, canSort, onMove, children }: ItemRowsProps) {
  const [Sortable, setSortable] = useState<typeof import('./SortableItems').SortableItems>()
  useEffect(() => {
    if (!canSort) return
    import('./SortableItems').then(
      (module) => setSortable(() => module.SortableItems),
      (failure: unknown) => console.warn('Items can’t be dragged:', failure),
    )
  }, [canSort])
  const look = 'divide-y divide-line rounded-2xl border border-line bg-white'
  if (canSort && Sortable) {
    return (
      <Sortable items={items} onMove={onMove} className={look}>
        {children}
      </Sortable>
    )
  }
  return (
    <ul className={look}>
      {items.map((item, place) => (
        <li key={item.id}>{children(item, place)}</li>
      ))}
    </ul>
  )
}

const withId = (items: StudyListItem[] | null | undefined, id: number | undefined) =>
  items?.find((item) => item.id === id)

export function ItemList({ items, ...page }: OpenList & { items: StudyListItem[] }) {
  const { t } = useTranslation()
  const { slug } = page.list
  const can_edit = Boolean(page.list.can_edit)
  const [edited, setEdited] = useState<StudyListItem | null>(null)
  const [removed, setRemoved] = useState<StudyListItem | null>(null)
  const [isFilling, setFilling] = useState(false)
  const move = useItemOrder({ ...page, items })
  const { play } = useSounds()

  const [update, isUpdating] = useListAction({
    page,
    async send(_: StudyListItemForm, changes: Partial<StudyListItemForm>) {
      const { id } = edited!
      const newest = withId((await latestOrShown(page.ask(), page.list))?.items, id)
      return updateStudyListItem(slug, id, { ...itemFields(newest), ...changes })
    },
    find: (list, _, __, changes) => holds(itemFields(withId(list?.items, edited!.id)), changes),
    failed: 'updateItemError',
    done(_, __, changes) {
      page.change((list) => ({
        items: list.items?.map((old) => (old.id === edited!.id ? { ...old, ...changes } : old)),
      }))
      setEdited(null)
    },
  })
  const [remove, isRemoving] = useListAction({
    page,
    send: () => removeStudyListItem(slug, removed!.id),
    find: (list) => !withId(list?.items, removed!.id),
    failed: 'removeItemError',
    done() {
      page.change((list) => ({ items: list.items?.filter(({ id }) => id !== removed!.id) }))
      page.refreshSilently()
    },
  })

  const row = (item: StudyListItem, place: number, handle?: ReactNode) => (
    <ItemRow
      item={item}
      handle={handle}
      onPlay={(audio) => play(audioProxyUrl(audio))}
      edits={
        can_edit &&
        item.id > 0 && {
          onEdit: () => setEdited(item),
          onRemove: () => setRemoved(item),
          onMoveUp: place > 0 && (() => move(place, place - 1)),
          onMoveDown: place < items.length - 1 && (() => move(place, place + 1)),
        }
      }
    />
  )
  return (
    <KeepHeight while={false}>
      {items.length === 0 ? (
        <EmptyState icon={<List aria-hidden />} title={t('studyLists:noItems')}>
          {can_edit && (
            <Button look="quiet" onClick={() => setFilling(true)}>
              {t('studyLists:addFirstItem')}
            </Button>
          )}
        </EmptyState>
      ) : (
        <ItemRows items={items} canSort={can_edit && items.length > 1} onMove={move}>
          {row}
        </ItemRows>
      )}
      <StudyListItemFormModal
        isOpen={edited !== null}
        item={withId(items, edited?.id) ?? edited}
        loading={isUpdating}
        onSave={update}
        onClose={() => setEdited(null)}
      />
      {/* It leaves in the same moment as the row, or the next one would not get the focus. */}
      {removed && (
        <ConfirmActionModal
          isOpen
          title={t('studyLists:removeItem')}
          message={t('studyLists:removeItemConfirm')}
          loading={isRemoving}
          onConfirm={() => remove().then(() => setRemoved(null))}
          onClose={() => setRemoved(null)}
        />
      )}
      <AddFromFavoritesModal isOpen={isFilling} page={page} onClose={() => setFilling(false)} />
    </KeepHeight>
  )
}
