import { CircleAlert } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import { addresses } from '@/addresses'
import { useTranslation } from '@/i18n'
import { prefetchAudio } from '@/learner/activity-kit/audio/prefetch'
import { CardSession, type SessionCard } from '@/learner/activity-kit/card-session/CardSession'
import { SessionEnd } from '@/learner/activity-kit/card-session/SessionEnd'
import { useLeave } from '@/learner/activity-kit/leaving'
import { Button } from '@/ui/Button'
import { useLoadedOnce } from '@/ui/useLoaded'
import { EmptyState, Loading } from '@/ui/states'
import { ReviewSessionHeader } from './ReviewSessionHeader'

type ReviewCard = SessionCard & {
  /** Id of the word or sentence. Missing if it was deleted. */
  id?: number
}

interface Props<Card extends ReviewCard> extends Pick<
  ComponentProps<typeof CardSession<Card>>,
  'speech' | 'actions'
> {
  reviewType: 'vocabulary' | 'sentence'
  /** Loads the cards that are due, or only the favorites among them. */
  load: (isFavoritesMode: boolean) => Promise<Card[]>
  loadErrorLog: string
  save: (id: number, isRemembered: boolean) => Promise<unknown>
  /** Translation keys for the last screen: its text, and the button to leave. */
  endTextKey: string
  backTextKey: string
}

/** Shows the due cards one after another. Each answer is saved at once, and the server schedules the next review. */
export function ReviewSession<Card extends ReviewCard>({
  reviewType,
  load,
  loadErrorLog,
  save,
  endTextKey,
  backTextKey,
  ...session
}: Props<Card>) {
  const { t } = useTranslation()
  const text = (key: string) => t(`review:${reviewType}Review.${key}`)
  const leave = useLeave()
  const goToReviews = () => leave(addresses.review)
  const [query] = useSearchParams()
  const isFavoritesMode = query.get('type') === 'favorites'
  const [isCompleted, setCompleted] = useState(false)

  const cards = useLoadedOnce(
    query.toString(),
    async () => {
      const dueCards = await load(isFavoritesMode)
      prefetchAudio(
        dueCards.map(({ audio }) => audio),
        `${reviewType} review`,
      )
      return dueCards
    },
    (error) => console.error(loadErrorLog, error),
  )

  if (cards.loading) return <Loading label={t('review:page.loading')} />
  if (cards.failure || !cards.data) {
    return (
      <EmptyState
        icon={<CircleAlert aria-hidden className="size-12 text-red-700" />}
        title={text('errorOccurred')}
      >
        <p>{text('loadError')}</p>
        <Button onClick={goToReviews}>{text('backToReviewPage')}</Button>
      </EmptyState>
    )
  }
  if (isCompleted) {
    const reviewAgain = () => {
      setCompleted(false)
      cards.reload()
    }
    return (
      <SessionEnd title={text('congratulations')}>
        <p className="text-slate-700">{text(endTextKey)}</p>
        <div className="flex flex-wrap justify-center gap-3">
          <Button look="secondary" onClick={reviewAgain}>
            {text('reviewAgain')}
          </Button>
          <Button onClick={goToReviews}>{text(backTextKey)}</Button>
        </div>
      </SessionEnd>
    )
  }
  if (!cards.data.length) return <Navigate to={addresses.review} replace />
  return (
    <CardSession
      {...session}
      cards={cards.data}
      onAnswer={({ id }, isRemembered) => (id ? save(id, isRemembered) : undefined)}
      header={(progress) => (
        <ReviewSessionHeader
          reviewType={reviewType}
          isFavoritesMode={isFavoritesMode}
          {...progress}
        />
      )}
      answerLabels={{ forgotten: text('dontRemember'), remembered: text('remember') }}
      onEnd={() => setCompleted(true)}
    />
  )
}
