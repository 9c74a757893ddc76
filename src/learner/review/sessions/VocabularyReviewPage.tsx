import { playSuccessSound } from '@/learner/activity-kit/audio/sounds'
import { FavoriteButton } from '@/learner/activity-kit/FavoriteButton'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { englishPhrase, translationOrVietnamese } from '@/learner/activity-kit/phrase'
import { fetchFavoriteVocabularyReviewList } from '@/learner/activity-kit/service'
import {
  type VocabularyProgress,
  fetchVocabularyReviewList,
  createGrade,
  saveVocabularyProgress,
} from '../service'
import { ReviewSession } from './ReviewSession'

const rememberedLevel = 5

const createCard = ({ vocabulary, is_favorite }: VocabularyProgress) => {
  const { id, audio, word_type, ipa, example, translations, word_vn, example_vn } = vocabulary ?? {}
  const word = vocabulary?.word ?? ''
  return {
    id,
    text: word,
    audio,
    isFavorite: Boolean(is_favorite),
    front: { label: word_type, title: englishPhrase(word), ipa, note: englishPhrase(example) },
    back: {
      label: word_type,
      title: translationOrVietnamese(translations?.word, word_vn),
      note: example ? translationOrVietnamese(translations?.example, example_vn) : undefined,
    },
  }
}

async function loadCards(isFavoritesMode: boolean) {
  const { data } = await (isFavoritesMode
    ? fetchFavoriteVocabularyReviewList<VocabularyProgress>()
    : fetchVocabularyReviewList())
  return data.map(createCard)
}

function VocabularyReviewPage() {
  return (
    <ReviewSession
      reviewType="vocabulary"
      load={loadCards}
      loadErrorLog="Error loading vocabularies:"
      save={(id, isRemembered) =>
        saveVocabularyProgress({ vocabulary_id: id, ...createGrade(isRemembered, rememberedLevel) })
      }
      speech={{ recordingTimeout: 10_000, marksWords: true, onComplete: playSuccessSound }}
      actions={({ id, isFavorite }) =>
        id && <FavoriteButton kind="vocabulary" id={id} isFavorite={isFavorite} />
      }
      endTextKey="completedSession"
      backTextKey="backToMainPage"
    />
  )
}
export default lessonPage(VocabularyReviewPage)
