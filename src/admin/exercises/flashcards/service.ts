import { postOnce } from '@/admin/kit/postOnce'
import { fetchAdminCourses } from '@/admin/records/course/service'
import { toFormData } from '@/api/forms'
import { getList, path, post } from '@/api/request'
import type { FlashcardProgress } from './types'

export const importFlashcardSets = (file: File) =>
  postOnce<{ imported_count?: number | null }>(
    path`/flashcards/import/json`,
    'Error importing FlashCard from JSON:',
    toFormData([['file', file]]),
  )

export const fetchFlashcardSetProgress = (setId: number | string) =>
  getList<FlashcardProgress>(
    path`/flashcards/${setId}/progress`,
    'Error fetching progress by flashcard:',
  )

export const resetFlashcardProgress = (setId: number | string, body: { user_id: number }) =>
  post(path`/flashcard-progress/${setId}/reset`, 'Error resetting flashcard progress:', body)

/** Finds the set's lesson among those of all courses, because the server has no endpoint for a single lesson. */
export async function fetchLessonOfSet({ lesson_id }: { lesson_id?: number | null }) {
  if (!lesson_id) return undefined
  const { data } = await fetchAdminCourses({ limit: 0, load: 'units.topics.lessons' })
  return data
    .flatMap(({ units }) => units ?? [])
    .flatMap(({ topics }) => topics ?? [])
    .flatMap(({ lessons }) => lessons ?? [])
    .find(({ id }) => id === lesson_id)
}
