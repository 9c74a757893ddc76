import { CircleAlert } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { addresses } from '@/addresses'
import { statusOf } from '@/api/request'
import { Button } from '@/ui/Button'
import type { Loaded } from '@/ui/useLoaded'
import { EmptyState, Loading } from '@/ui/states'
import type { LessonAttempt } from './lessonAttempt'
import { LearningHeader } from './LearningHeader'
import { LessonCompletionScreen } from './LessonCompletionScreen'

interface ActivityFrameProps<T> {
  /** Stands in the header until the activity brings its own. */
  title: string
  loaded: Pick<Loaded<T>, 'data' | 'loading' | 'failure'>
  loadingText: string
  /** What shows when the activity could not be loaded. */
  failed: ReactNode
  /** What shows when there is no such activity. */
  missing?: ReactNode
  attempt: LessonAttempt
  /** What this activity's completion screen has of its own. */
  completion?: Partial<ComponentProps<typeof LessonCompletionScreen>>
  /** The activity. It makes way for the completion screen, so a retry begins it anew. */
  children: (data: NonNullable<T>) => ReactNode
}

/** What every lesson activity shows around itself: that it loads, that it can't, and that it is done. */
export function ActivityFrame<T>({
  title,
  loaded: { data, loading, failure },
  loadingText,
  failed,
  missing = failed,
  attempt,
  completion,
  children,
}: ActivityFrameProps<T>) {
  const navigate = useNavigate()
  if (data == null) {
    const isMissing = !failure || statusOf(failure) === 404
    return (
      <>
        <LearningHeader title={title} backUrl={addresses.lessons} />
        {loading ? <Loading label={loadingText} /> : isMissing ? missing : failed}
      </>
    )
  }
  if (attempt.stage === 'finished') {
    return (
      <LessonCompletionScreen
        duration={attempt.duration}
        onGoHome={() => void navigate(addresses.lessons)}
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
  /** The button that leads back to the courses. */
  button: string
}

/** An activity that can't be opened, with the way back. */
export function ActivityFailure({ title, text, button }: ActivityFailureProps) {
  const navigate = useNavigate()
  return (
    <EmptyState icon={<CircleAlert aria-hidden className="size-12 text-red-700" />} title={title}>
      <p>{text}</p>
      <Button onClick={() => void navigate(addresses.courses)}>{button}</Button>
    </EmptyState>
  )
}
