import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { ChoiceBar } from '@/ui/ChoiceBar'
import { Dialog } from '@/ui/Dialog'
import { useListAction } from '../listAction'
import { type FavoriteType, addStudyListItemsFromFavorites } from '../service'
import type { StudyListPageState } from './useStudyList'

interface AddFromFavoritesModalProps {
  isOpen: boolean
  onClose: () => void
  page: StudyListPageState
}

/** Adds all favorite words or sentences to an empty list. Closing the dialog doesn't cancel the request. */
export function AddFromFavoritesModal({ isOpen, onClose, page }: AddFromFavoritesModalProps) {
  const { t } = useTranslation()
  const [add, isAdding] = useListAction({
    page,
    send: (type: FavoriteType) => addStudyListItemsFromFavorites(page.list.slug, type),
    getRowsBeforeRequest: () => page.list.items,
    retryResetKey: isOpen,
    checkIfSavedAfterFailure: (reloadedList, isNewRow) => reloadedList?.items?.some(isNewRow),
    failureMessage: 'addFromFavoritesError',
    onSuccess() {
      page.reload()
      onClose()
    },
  })
  return (
    <Dialog
      open={isOpen}
      title={t('studyLists:addFromFavorites')}
      closeLabel={t('common:close')}
      onClose={onClose}
    >
      <KindChoice isAdding={isAdding} onAdd={add} onCancel={onClose} />
    </Dialog>
  )
}

interface KindChoiceProps {
  isAdding: boolean
  onAdd: (type: FavoriteType) => Promise<void>
  onCancel: () => void
}

function KindChoice({ isAdding, onAdd, onCancel }: KindChoiceProps) {
  const { t } = useTranslation()
  const [type, setType] = useState<FavoriteType>('vocabularies')
  return (
    <div className="space-y-5">
      <ChoiceBar
        label={t('studyLists:addFromFavorites')}
        choices={[
          { value: 'vocabularies', label: t('studyLists:vocabularies') },
          { value: 'sentences', label: t('studyLists:sentences') },
        ]}
        value={type}
        onChange={setType}
      />
      <div className="flex flex-wrap justify-end gap-3">
        <Button look="secondary" disabled={isAdding} onClick={onCancel}>
          {t('common:cancel')}
        </Button>
        <Button disabled={isAdding} onClick={() => void onAdd(type)}>
          {t(isAdding ? 'common:adding' : 'studyLists:addAll')}
        </Button>
      </div>
    </div>
  )
}
