import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import {
  addFavoriteVocabulary,
  fetchVocabularyByWord,
  removeFavoriteVocabulary,
} from '@/learner/activity-kit/service'
import type { Vocabulary } from '@/learner/activity-kit/vocabulary'
import { VocabularyPopup } from '@/learner/activity-kit/VocabularyPopup'
import { useAuth } from '@/session/AuthProvider'
import { useAction } from '@/ui/action'
import { useLoaded } from '@/ui/newest'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { checkFavoriteVocabulary } from './service'

async function lookUp(word: string) {
  const { data } = await fetchVocabularyByWord<Vocabulary>(word)
  if (!data?.id) return { vocabulary: data, isFavorite: false }
  try {
    const { is_favorite } = await checkFavoriteVocabulary(data.id)
    return { vocabulary: data, isFavorite: is_favorite }
  } catch (error) {
    console.error('Error checking vocabulary favorite status:', error)
    return { vocabulary: data, isFavorite: false }
  }
}

/** Looks a word of a sentence up and shows its card; a word without a card says so in one. */
export function WordLookup({ word, onClose }: { word: string; onClose: () => void }) {
  const { t } = useTranslation()
  const { user } = useAuth()
  const { data, loading, failure } = useLoaded(word, lookUp)
  const [changed, setChanged] = useState<boolean>()
  const isFavorite = changed ?? data?.isFavorite ?? false

  const [toggleFavorite] = useAction(async ({ id }: Vocabulary) => {
    if (!id) return toast.warning(t('standardPages:task.cannotAddFavorite'))
    try {
      await (isFavorite ? removeFavoriteVocabulary(id) : addFavoriteVocabulary(id))
      setChanged(!isFavorite)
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

  const explained = (meaning: string, definition: string): Vocabulary => ({
    word,
    word_vn: t(`standardPages:task.${meaning}`),
    definition: t(`standardPages:task.${definition}`),
  })
  return (
    <VocabularyPopup
      isVisible
      loading={loading && <Loading label={t('standardPages:task.loading')} />}
      vocabulary={
        loading
          ? { word }
          : failure
            ? explained('loadingError', 'cannotLoadVocabulary')
            : (data?.vocabulary ?? explained('notFoundMeaning', 'notInDictionary'))
      }
      user={user}
      isFavorite={isFavorite}
      onToggleFavorite={toggleFavorite}
      onClose={onClose}
    />
  )
}
