import { playSuccessSound } from '@/learner/activity-kit/audio/sounds'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { englishPhrase, translationOrVietnamese } from '@/learner/activity-kit/phrase'
import { fetchFavoriteSentenceReviewList } from '@/learner/activity-kit/service'
import {
  type SentenceProgress,
  fetchSentenceReviewList,
  createGrade,
  saveSentenceProgress,
} from '../service'
import { ReviewSession } from './ReviewSession'

const rewardedScore = 80
const rememberedLevel = 4

const createCard = ({ sentence }: SentenceProgress) => {
  const { id, audio, ipa, translations, translate_vn } = sentence ?? {}
  const text = sentence?.name ?? ''
  return {
    id,
    text,
    audio,
    front: { title: englishPhrase(text), ipa, reservesIpaSpace: true },
    back: {
      title: translationOrVietnamese(translations?.name, translate_vn),
      note: englishPhrase(text),
    },
  }
}

async function loadCards(isFavoritesMode: boolean) {
  const { data } = await (isFavoritesMode
    ? fetchFavoriteSentenceReviewList<SentenceProgress>()
    : fetchSentenceReviewList())
  return data.map(createCard)
}

function SentenceReviewPage() {
  return (
    <ReviewSession
      reviewType="sentence"
      load={loadCards}
      loadErrorLog="Error loading sentences:"
      save={(id, isRemembered) =>
        saveSentenceProgress({ sentence_id: id, ...createGrade(isRemembered, rememberedLevel) })
      }
      speech={{
        recordingTimeout: 15_000,
        onScoreUpdate: (score) => {
          if (score >= rewardedScore) playSuccessSound()
        },
      }}
      endTextKey="sessionCompleteMessage"
      backTextKey="backToHome"
    />
  )
}
export default lessonPage(SentenceReviewPage)
