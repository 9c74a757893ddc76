import { CircleAlert } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { addresses } from '@/addresses'
import { statusOf } from '@/api/request'
import { Button } from '@/ui/Button'
import type { Loaded } from '@/ui/useLoaded'
import { EmptyState, Loading } from '@/ui/states'
import { useLeave } from './leaving'
import type { LessonAttempt } from './lessonAttempt'
import { LearningHeader } from './LearningHeader'
import { LessonCompletionScreen } from './LessonCompletionScreen'

interface ActivityFrameProps<T> {
  /** Shown in the header until the activity renders its own header. */
  title: string
  loaded: Pick<Loaded<T>, 'data' | 'loading' | 'failure'>
  loadingText: string
  /** Shown when loading fails. */
  errorScreen: ReactNode
  /** Shown when the activity doesn't exist. Defaults to `errorScreen`. */
  notFoundScreen?: ReactNode
  attempt: LessonAttempt
  /** Delays the completion screen, which would remove a text that the learner is reading. */
  isKeptOpen?: boolean
  /** Overrides properties of the completion screen. */
  completion?: Partial<ComponentProps<typeof LessonCompletionScreen>>
  /** Renders the activity. The completion screen replaces the activity, so a retry mounts it again. */
  children: (data: NonNullable<T>) => ReactNode
}

/** Shows an activity with its loading, error and completion screens. */
export function ActivityFrame<T>({
  title,
  loaded: { data, loading, failure },
  loadingText,
  errorScreen,
  notFoundScreen = errorScreen,
  attempt,
  isKeptOpen = false,
  completion,
  children,
}: ActivityFrameProps<T>) {
  const leave = useLeave()
  if (data == null) {
    const hasLoadFailed = failure && statusOf(failure) !== 404
    return (
      <>
        <LearningHeader title={title} backUrl={addresses.lessons} />
        {loading ? <Loading label={loadingText} /> : hasLoadFailed ? errorScreen : notFoundScreen}
      </>
    )
  }
  if (attempt.stage === 'finished' && !isKeptOpen) {
    return (
      <LessonCompletionScreen
        duration={attempt.duration}
        onGoHome={() => leave(addresses.lessons)}
        onRetry={attempt.restart}
        onNext={attempt.goToNextLesson}
        {...completion}
      />
    )
  }
  return children(data)
}

interface ActivityFailureProps {
  title: string
  text: string
  /** Label of the button that returns to the courses. */
  button: string
}

/** Explains why an activity can't be opened, with a button back to the courses. */
export function ActivityFailure({ title, text, button }: ActivityFailureProps) {
  const leave = useLeave()
  return (
    <EmptyState icon={<CircleAlert aria-hidden className="size-12 text-red-700" />} title={title}>
      <p>{text}</p>
      <Button onClick={() => leave(addresses.courses)}>{button}</Button>
    </EmptyState>
  )
}
