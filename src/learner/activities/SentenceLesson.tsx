import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { addresses } from '@/addresses'
import { type LessonAttempt, useLessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import { LessonCompletionScreen } from '@/learner/activity-kit/LessonCompletionScreen'
import { LearningHeader } from '@/learner/activity-kit/LearningHeader'
import {
  type SentenceExercise,
  useSentenceExercise,
} from '@/learner/activity-kit/sentences/exercise'
import { Notice } from '@/ui/Notice'
import { EmptyState, Loading } from '@/ui/states'

export interface SentenceLessonProps extends SentenceExercise {
  attempt: LessonAttempt
}

interface Props {
  exerciseId: string
  texts: { title: string; loading: string; error: string; notFound: string }
  /** Names the exercise in the note that its recordings are being fetched; absent where none are played. */
  prefetchFor?: string
  /** Records the exercise's own lesson in place of the one that the address names. */
  ofExercise?: boolean
  /** The exercise screen. It makes way for the completion screen, so a retry begins it anew. */
  children: (lesson: SentenceLessonProps) => ReactNode
}

/** What a lesson over the sentences of a listening exercise shows around the exercise itself. */
export function SentenceLesson({
  exerciseId,
  texts,
  prefetchFor,
  ofExercise = false,
  children,
}: Props) {
  const navigate = useNavigate()
  const { data, loading, failure } = useSentenceExercise(exerciseId, prefetchFor)
  const attempt = useLessonAttempt(
    ofExercise ? { lessonId: data?.exercise.lesson_id ?? null } : undefined,
  )

  if (loading || failure || !data) {
    return (
      <>
        <LearningHeader title={texts.title} backUrl={addresses.lessons} />
        {failure ? (
          <div className="p-4">
            <Notice kind="error">{texts.error}</Notice>
          </div>
        ) : loading ? (
          <Loading label={texts.loading} />
        ) : (
          <EmptyState title={texts.notFound} />
        )}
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
      />
    )
  }
  return children({ ...data, attempt })
}
