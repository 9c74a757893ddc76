import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { ChoiceBar } from '@/ui/ChoiceBar'
import { Dialog } from '@/ui/Dialog'
import { useListAction } from '../listAction'
import { type FavoriteType, addStudyListItemsFromFavorites } from '../service'

interface AddFromFavoritesModalProps {
  isOpen: boolean
  onClose: () => void
  studyListSlug: string
  onItemsAdded: () => void
}

/** Adds all favorites of a kind at once. Closing it doesn't call the request back. */
export function AddFromFavoritesModal({
  isOpen,
  onClose,
  studyListSlug,
  onItemsAdded,
}: AddFromFavoritesModalProps) {
  const { t } = useTranslation()
  const [add, isAdding] = useListAction({
    send: (type: FavoriteType) => addStudyListItemsFromFavorites(studyListSlug, type),
    failed: 'addFromFavoritesError',
    done() {
      onItemsAdded()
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
