import type { ReactNode } from 'react'
import { ActivityFrame } from '@/learner/activity-kit/ActivityFrame'
import { type LessonAttempt, useLessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import {
  type AudioPrefetch,
  type SentenceExercise,
  useSentenceExercise,
} from '@/learner/activity-kit/sentences/exercise'
import { Notice } from '@/ui/Notice'
import { EmptyState } from '@/ui/states'

export interface SentenceLessonProps extends SentenceExercise {
  attempt: LessonAttempt
}

interface Props {
  exerciseId: string
  texts: { title: string; loading: string; error: string; notFound: string }
  /** Downloads the recordings before they are played. */
  audioPrefetch?: AudioPrefetch
  /** Whether the result counts for the lesson in the address or for the exercise's own lesson. */
  lessonIdFrom?: 'address' | 'exercise'
  /** Renders the exercise. The completion screen unmounts the exercise, so a retry starts with fresh state. */
  children: (lesson: SentenceLessonProps) => ReactNode
}

/**
 * Loads and shows the listening exercise of a speaking, writing or translation lesson, with its loading, error and
 * completion screens.
 */
export function SentenceLesson({
  exerciseId,
  texts,
  audioPrefetch,
  lessonIdFrom = 'address',
  children,
}: Props) {
  const loaded = useSentenceExercise(exerciseId, audioPrefetch)
  const exerciseLessonId = loaded.data?.exercise.lesson_id ?? null
  // Without a `lessonId`, the attempt uses the one in the address.
  const attempt = useLessonAttempt({
    lessonId: lessonIdFrom === 'exercise' ? exerciseLessonId : undefined,
  })
  return (
    <ActivityFrame
      title={texts.title}
      loaded={loaded}
      loadingText={texts.loading}
      errorScreen={
        <div className="p-4">
          <Notice kind="error">{texts.error}</Notice>
        </div>
      }
      notFoundScreen={<EmptyState title={texts.notFound} />}
      attempt={attempt}
    >
      {(data) => children({ ...data, attempt })}
    </ActivityFrame>
  )
}
