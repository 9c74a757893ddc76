import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { useAuth } from '@/session/AuthProvider'
import { useAction } from '@/ui/action'
import { useLoaded } from '@/ui/useLoaded'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import {
  addFavoriteVocabulary,
  checkFavoriteVocabulary,
  fetchVocabularyByWord,
  removeFavoriteVocabulary,
} from './service'
import type { Vocabulary } from './vocabulary'
import { VocabularyPopup } from './VocabularyPopup'

interface Props {
  word: string
  /** The word's dictionary entry, if the page has already loaded it. */
  card?: Vocabulary
  onClose: () => void
}

async function loadWord({ word, card }: Pick<Props, 'word' | 'card'>) {
  const data = card ?? (await fetchVocabularyByWord<Vocabulary>(word)).data
  if (!data?.id) return { vocabulary: data, isFavorite: false }
  try {
    const { is_favorite } = await checkFavoriteVocabulary(data.id)
    return { vocabulary: data, isFavorite: is_favorite }
  } catch (error) {
    console.error('Error checking vocabulary favorite status:', error)
    return { vocabulary: data, isFavorite: false }
  }
}

/** Loads a word's dictionary entry and shows it in a dialog, or a message if there is none. */
export function WordLookup({ word, card, onClose }: Props) {
  const { t, i18n } = useTranslation()
  const { user } = useAuth()
  const { data, loading, failure } = useLoaded({ word, card }, loadWord)
  const [newFavorite, setNewFavorite] = useState<boolean>()
  const isFavorite = newFavorite ?? data?.isFavorite ?? false

  const [toggleFavorite] = useAction(async ({ id }: Vocabulary) => {
    if (!id) return toast.warning(t('standardPages:task.cannotAddFavorite'))
    try {
      await (isFavorite ? removeFavoriteVocabulary(id) : addFavoriteVocabulary(id))
      setNewFavorite(!isFavorite)
      toast.success(
        t(
          isFavorite
            ? 'standardPages:task.removedFromFavorite'
            : 'standardPages:task.addedToFavorite',
        ),
      )
    } catch (error) {
      console.error('Error toggling vocabulary favorite:', error)
      toast.error(t('standardPages:task.cannotAddFavorite'))
    }
  })

  const hasCard = Boolean(card ?? data?.vocabulary)
  const createMessageCard = (meaning: string, definition: string): Vocabulary => ({
    word,
    word_vn: t(`standardPages:task.${meaning}`),
    definition: t(`standardPages:task.${definition}`),
  })
  return (
    <VocabularyPopup
      isVisible
      loading={loading && !card && <Loading label={t('standardPages:task.loading')} />}
      vocabulary={
        card ??
        (loading
          ? { word }
          : failure
            ? createMessageCard('loadingError', 'cannotLoadVocabulary')
            : (data?.vocabulary ?? createMessageCard('notFoundMeaning', 'notInDictionary')))
      }
      textLanguage={hasCard ? undefined : i18n.language}
      user={user}
      isFavorite={isFavorite}
      onToggleFavorite={toggleFavorite}
      onClose={onClose}
    />
  )
}
