import type { ReactNode } from 'react'
import { ActivityFrame } from '@/learner/activity-kit/ActivityFrame'
import { type LessonAttempt, useLessonAttempt } from '@/learner/activity-kit/lessonAttempt'
import {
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
  /** Prefetches the recordings and logs this name. Without a name, no recordings are prefetched. */
  prefetchLogLabel?: string
  /** Where to find the id of the lesson for which the result is recorded. */
  lessonIdFrom?: 'address' | 'exercise'
  /** Renders the exercise. The completion screen unmounts the exercise, so a retry starts with fresh state. */
  children: (lesson: SentenceLessonProps) => ReactNode
}

/** Loads a listening exercise and shows the lesson around it: loading, errors and completion. */
export function SentenceLesson({
  exerciseId,
  texts,
  prefetchLogLabel,
  lessonIdFrom = 'address',
  children,
}: Props) {
  const loaded = useSentenceExercise(exerciseId, prefetchLogLabel)
  const lessonOfExercise = { lessonId: loaded.data?.exercise.lesson_id ?? null }
  const attempt = useLessonAttempt(lessonIdFrom === 'exercise' ? lessonOfExercise : {})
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
