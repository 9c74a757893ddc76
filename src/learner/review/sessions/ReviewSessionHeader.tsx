import { addresses } from '@/addresses'
import { useTranslation } from '@/i18n'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'

const titles = {
  vocabulary: {
    due: 'review:vocabularyReview.vocabularyReviewTitle',
    favorites: 'review:vocabularyReview.favoriteVocabularyTitle',
  },
  sentence: {
    due: 'review:sentenceReview.regularTitle',
    favorites: 'review:sentenceReview.favoriteTitle',
  },
}

interface Props {
  reviewType?: keyof typeof titles
  isFavoritesMode?: boolean
  /** Starts at 0. */
  currentIndex?: number
  totalItems?: number
}

export function ReviewSessionHeader({
  reviewType = 'vocabulary',
  isFavoritesMode = false,
  ...progress
}: Props) {
  const { t } = useTranslation()
  return (
    <ActivityHeader
      title={t(titles[reviewType][isFavoritesMode ? 'favorites' : 'due'])}
      backUrl={addresses.review}
      lessonId={null}
      showProgressBar
      {...progress}
    />
  )
}
