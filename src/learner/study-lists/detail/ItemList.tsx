import { List } from 'lucide-react'
import { type ReactNode, useEffect, useState } from 'react'
import { audioProxyUrl } from '@/api/media'
import { preferLatestRecord } from '@/api/request'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { KeepHeight } from '@/ui/KeepHeight'
import { EmptyState, Loading } from '@/ui/states'
import { useLatestRunCheck } from '@/ui/useLoaded'
import { useSounds } from '@/ui/useSounds'
import { ConfirmActionModal } from '../ConfirmActionModal'
import { hasValues, useListAction } from '../listAction'
import { removeStudyListItem, updateStudyListItem } from '../service'
import { type StudyListItem, type StudyListItemForm, toItemForm } from '../types'
import { AddFromFavoritesModal } from './AddFromFavoritesModal'
import { ItemRow } from './ItemRow'
import { useItemOrder } from './itemOrder'
import { StudyListItemFormModal } from './StudyListItemFormModal'
import type { StudyListPageState } from './useStudyList'

interface ItemRowsProps {
  items: StudyListItem[]
  canSort: boolean
  onMove: (fromIndex: number, toIndex: number) => void
  children: (item: StudyListItem, index: number, dragHandle?: ReactNode) => ReactNode
}

/** Shows a plain list until the drag-and-drop code has loaded, and to users who may not sort the items. */
function ItemRows({ items, canSort, onMove, children }: ItemRowsProps) {
  const [Sortable, setSortable] = useState<typeof import('./SortableItems').SortableItems>()
  const startLoading = useLatestRunCheck()
  useEffect(() => {
    if (!canSort) return
    const isStillMounted = startLoading()
    import('./SortableItems').then(
      (module) => {
        if (isStillMounted()) setSortable(() => module.SortableItems)
      },
      (failure: unknown) => console.warn('Items can’t be dragged:', failure),
    )
  }, [canSort, startLoading])
  const listClass = 'divide-y divide-line rounded-2xl border border-line bg-white'
  if (canSort && Sortable) {
    return (
      <Sortable items={items} onMove={onMove} className={listClass}>
        {children}
      </Sortable>
    )
  }
  return (
    <ul className={listClass}>
      {items.map((item, index) => (
        <li key={item.id}>{children(item, index)}</li>
      ))}
    </ul>
  )
}

const findItem = (items: StudyListItem[] | null | undefined, id: number | undefined) =>
  items?.find((item) => item.id === id)

export function ItemList({ items, ...page }: StudyListPageState & { items: StudyListItem[] }) {
  const { t } = useTranslation()
  const { slug } = page.list
  const can_edit = Boolean(page.list.can_edit)
  const [editedItem, setEditedItem] = useState<StudyListItem | null>(null)
  const [itemToRemove, setItemToRemove] = useState<StudyListItem | null>(null)
  const [isFavoritesDialogOpen, setFavoritesDialogOpen] = useState(false)
  const move = useItemOrder({ ...page, items })
  const { play } = useSounds()

  const [update, isUpdating] = useListAction({
    page,
    async send(_: StudyListItemForm, changes: Partial<StudyListItemForm>) {
      const { id } = editedItem!
      const list = await preferLatestRecord(page.fetchWithoutShowing(), page.list)
      const newest = findItem(list?.items, id) ?? editedItem
      return updateStudyListItem(slug, id, { ...toItemForm(newest), ...changes })
    },
    checkIfSavedAfterFailure: (list, _, __, changes) =>
      hasValues(toItemForm(findItem(list?.items, editedItem!.id)), changes),
    failureMessage: 'updateItemError',
    onSuccess(_, __, changes) {
      page.updateList((list) => ({
        items: list.items?.map((old) => (old.id === editedItem!.id ? { ...old, ...changes } : old)),
      }))
      setEditedItem(null)
    },
  })
  const [remove, isRemoving] = useListAction({
    page,
    send: () => removeStudyListItem(slug, itemToRemove!.id),
    checkIfSavedAfterFailure: (list) => !findItem(list?.items, itemToRemove!.id),
    failureMessage: 'removeItemError',
    onSuccess() {
      page.updateList((list) => ({
        items: list.items?.filter(({ id }) => id !== itemToRemove!.id),
      }))
      page.refreshSilently()
    },
  })

  const renderRow = (item: StudyListItem, index: number, dragHandle?: ReactNode) => (
    <ItemRow
      item={item}
      dragHandle={dragHandle}
      onPlay={(audio) => play(audioProxyUrl(audio))}
      ownerActions={
        can_edit &&
        item.id > 0 && {
          onEdit: () => setEditedItem(item),
          onRemove: () => setItemToRemove(item),
          onMoveUp: index > 0 && (() => move(index, index - 1)),
          onMoveDown: index < items.length - 1 && (() => move(index, index + 1)),
        }
      }
    />
  )
  return (
    <KeepHeight while={false}>
      {items.length > 0 && (
        <ItemRows items={items} canSort={can_edit && items.length > 1} onMove={move}>
          {renderRow}
        </ItemRows>
      )}
      {page.loading && <Loading label={t('common:loading')} className="py-6" />}
      {/* After a failed reload, the server's list may not be empty. */}
      {items.length === 0 && !page.loading && !page.failure && (
        <EmptyState icon={<List aria-hidden />} title={t('studyLists:noItems')}>
          {can_edit && (
            <Button look="quiet" onClick={() => setFavoritesDialogOpen(true)}>
              {t('studyLists:addFirstItem')}
            </Button>
          )}
        </EmptyState>
      )}
      <StudyListItemFormModal
        isOpen={editedItem !== null}
        item={findItem(items, editedItem?.id) ?? editedItem}
        loading={isUpdating}
        onSave={update}
        onClose={() => setEditedItem(null)}
      />
      {/* Unmount the dialog instead of closing it. `KeepHeight` moves the focus to the next row after a removal, but
          only if the focus is no longer in the dialog. */}
      {itemToRemove && (
        <ConfirmActionModal
          isOpen
          title={t('studyLists:removeItem')}
          message={t('studyLists:removeItemConfirm')}
          loading={isRemoving}
          onConfirm={() => remove().then(() => setItemToRemove(null))}
          onClose={() => setItemToRemove(null)}
        />
      )}
      <AddFromFavoritesModal
        isOpen={isFavoritesDialogOpen}
        page={page}
        onClose={() => setFavoritesDialogOpen(false)}
      />
    </KeepHeight>
  )
}
