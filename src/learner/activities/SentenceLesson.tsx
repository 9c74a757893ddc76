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
  const loaded = useSentenceExercise(exerciseId, prefetchFor)
  const attempt = useLessonAttempt(
    ofExercise ? { lessonId: loaded.data?.exercise.lesson_id ?? null } : undefined,
  )
  return (
    <ActivityFrame
      title={texts.title}
      loaded={loaded}
      loadingText={texts.loading}
      failed={
        <div className="p-4">
          <Notice kind="error">{texts.error}</Notice>
        </div>
      }
      missing={<EmptyState title={texts.notFound} />}
      attempt={attempt}
    >
      {(data) => children({ ...data, attempt })}
    </ActivityFrame>
  )
}
