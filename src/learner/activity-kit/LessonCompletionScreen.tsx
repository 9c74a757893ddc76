import { ArrowRight, House, LoaderCircle, RotateCcw } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { useFocusedHeading } from './IssueReporting'

interface Props {
  /** Study time in whole seconds. */
  duration?: number
  title?: string
  message?: string
  imageSrc?: string
  onGoHome?: () => void
  onRetry?: () => void
  onNext?: () => unknown
  nextButtonText?: string
  retryButtonText?: string
}

const padToTwoDigits = (count: number) => String(count).padStart(2, '0')

/** Returns minutes and seconds, such as "75:00" for more than an hour. */
const formatStudyTime = (seconds: number) =>
  `${padToTwoDigits(Math.floor(seconds / 60))}:${padToTwoDigits(seconds % 60)}`

const buttonStyle =
  'inline-flex min-h-12 items-center justify-center gap-2 rounded-xl px-4 font-semibold text-white transition-colors'

/** Replaces an activity after the learner has finished it. */
export function LessonCompletionScreen({
  duration = 0,
  title,
  message,
  imageSrc = '/images/buffalo-01-11.png',
  onGoHome,
  onRetry,
  onNext,
  nextButtonText,
  retryButtonText,
}: Props) {
  const { t } = useTranslation()
  const heading = useFocusedHeading()
  const [openNext, isOpeningNext] = useAction(async () => {
    await onNext?.()
  })

  return (
    <div className="flex grow animate-[appear_0.8s_0.1s_ease-in-out_both] items-center justify-center p-4">
      <section className="flex w-full max-w-md flex-col items-center gap-4 rounded-3xl bg-white px-5 py-8 text-center shadow-sm low:py-5 sideways:grid sideways:max-w-2xl sideways:grid-cols-[auto_1fr] sideways:justify-items-center">
        <img
          src={imageSrc}
          alt=""
          title="Completion"
          width={160}
          height={160}
          className="size-40 animate-sway object-contain sideways:row-span-4"
          // Hide the picture if it can't be loaded, for example without a network.
          onError={({ currentTarget: picture }) => (picture.style.visibility = 'hidden')}
        />
        <h1 ref={heading} tabIndex={-1} className="text-3xl font-bold outline-none">
          {title ?? t('standardPages:task.congratulations')}
        </h1>
        <p className="text-slate-700">{message ?? t('standardPages:completion.message')}</p>
        <p className="rounded-xl bg-orange-100 px-5 py-3 text-lg font-semibold text-ink">
          {t('userStats:learning.studyTime')}: {formatStudyTime(duration)}
        </p>
        <div className="mt-2 flex flex-wrap justify-center gap-2">
          {onGoHome && (
            <button
              type="button"
              aria-label={t('common:home')}
              title={t('common:home')}
              className={`${buttonStyle} bg-green-700 hover:bg-green-800`}
              onClick={onGoHome}
            >
              <House aria-hidden className="size-5" />
            </button>
          )}
          {onRetry && (
            <button
              type="button"
              className={`${buttonStyle} bg-brand-strong hover:bg-link`}
              onClick={onRetry}
            >
              <RotateCcw aria-hidden className="size-5" />
              {retryButtonText ?? t('standardPages:flashcard.reviewAgain')}
            </button>
          )}
          {onNext && (
            <Button look="info" className="min-h-12" disabled={isOpeningNext} onClick={openNext}>
              {nextButtonText ?? t('standardPages:task.continueLearning')}
              {isOpeningNext ? (
                <LoaderCircle aria-hidden className="size-5 animate-spin" />
              ) : (
                <ArrowRight aria-hidden className="size-5" />
              )}
            </Button>
          )}
        </div>
      </section>
    </div>
  )
}
