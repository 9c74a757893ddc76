import { LoaderCircle, Trash2 } from 'lucide-react'
import { type ReactNode, useEffect } from 'react'
import { audioProxyUrl } from '@/api/media'
import { useTranslation } from '@/i18n'
import { useAction } from '@/ui/action'
import { IconButton } from '@/ui/Button'
import { KeepHeight } from '@/ui/KeepHeight'
import { EmptyState, Loading } from '@/ui/states'
import { useSounds } from '@/ui/useSounds'
import type { Search } from './search'

export interface ListFailure {
  reload: () => void
  /** Whether the page still shows the favorites that were loaded before. */
  hasRows: boolean
}

interface FavoriteListProps {
  loading: boolean
  failure: unknown
  /** Called when loading has failed, and with undefined when the list loads again. */
  onFailure: (failure: ListFailure | undefined) => void
  reload: () => void
  /** The visible favorites. */
  rows: readonly unknown[]
  /** Number of favorites on all pages that match the search. */
  total: number
  page?: number
  /** A page can be empty although others aren't: it has no cards for deleted words. */
  lastPage: number
  search: Search
  /** Translation keys for an empty list after a search. */
  notFoundTexts: [title: string, text: string]
  /** Translation keys for an empty list without a search. */
  emptyTexts: [title: string, text: string]
  /** The cards and the pagination. */
  children: ReactNode
}

export function FavoriteList({
  loading,
  failure,
  onFailure,
  reload,
  rows,
  total,
  page,
  lastPage,
  search,
  notFoundTexts,
  emptyTexts,
  children,
}: FavoriteListProps) {
  const { t } = useTranslation()
  const [title, text] = search.text ? notFoundTexts : emptyTexts
  const hasFailed = Boolean(failure) && !loading
  const hasRows = rows.length > 0
  const isEmpty = !hasRows && lastPage <= 1
  useEffect(
    () => onFailure(hasFailed ? { reload, hasRows } : undefined),
    [hasFailed, hasRows, reload, onFailure],
  )
  return (
    <>
      <p role="status" className="min-h-9 py-2 text-sm text-slate-600">
        {search.debouncedText &&
          !loading &&
          !failure &&
          `${total} ${t('review:favorites.searchResults')}`}
      </p>
      <KeepHeight while={loading} page={page}>
        {loading ? (
          <Loading
            label={
              <span className="text-center">
                {t('review:favorites.loading')}
                <span className="block text-sm">{t('review:favorites.pleaseWait')}</span>
              </span>
            }
          />
        ) : (
          !isEmpty && children
        )}
      </KeepHeight>
      <div role="status">
        {/* After a failure, the list may not really be empty. */}
        {isEmpty && !loading && !failure && (
          <EmptyState title={t(`components:${title}`)}>
            <p>{t(`components:${text}`, { searchTerm: search.text })}</p>
          </EmptyState>
        )}
      </div>
    </>
  )
}

/** Returns a function that plays a favorite's recording. */
export function useFavoriteSounds() {
  const { play } = useSounds((error) => console.error('Error playing audio:', error))
  return (path: string) => play(audioProxyUrl(path))
}

interface RemoveButtonProps {
  /** Group of the translation keys. */
  textGroup: 'favoriteVocabulary' | 'favoriteSentence'
  remove: () => Promise<unknown>
  onRemoved: () => void
}

export function RemoveButton({ textGroup, remove, onRemoved }: RemoveButtonProps) {
  const { t } = useTranslation()
  const [removeFavorite, isRemoving] = useAction(async () => {
    try {
      await remove()
      onRemoved()
    } catch (error) {
      console.error('Error removing from favorites:', error)
      window.alert(t(`components:${textGroup}.removeFromFavoritesError`))
    }
  })
  return (
    <IconButton
      icon={isRemoving ? LoaderCircle : Trash2}
      iconClass={isRemoving ? 'size-5 animate-spin' : 'size-5'}
      label={t(`components:${textGroup}.removeFromFavoritesTooltip`)}
      disabled={isRemoving}
      onClick={removeFavorite}
    />
  )
}
