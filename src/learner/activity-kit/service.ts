/*
 * Wraps the server requests for tasks, the next lesson, and favourite sentences and words. Each
 * function passes a path and a log message to the shared request helpers and returns their
 * promise. Removing a favourite goes through `removeFavorite`, which can repeat the request, while
 * adding one sends a single `post` from here.
 */
import type { Data } from '@/api/responses'
import type { Lesson } from '@/records/course'
import {
  del,
  get,
  getList,
  getRecord,
  path,
  post,
  recoverLostResponse,
  ignoreNotFound,
} from '@/api/request'

export const LESSONS_API = path`/lessons`
export const TASKS_API = path`/tasks`
export const TASK_PROGRESSES_API = path`/tasks`

/**
 * The caller chooses `Task`, and nothing here checks that the response has that shape.
 */
export const fetchTask = <Task extends object>(id: number | string) =>
  getRecord<Task>(path`${TASKS_API}/${id}`, 'Error fetching task:')

/** Resolves to null after the last lesson. The timeout keeps learners from waiting on a slow network. */
export const fetchNextLesson = (lessonId: number | string, params: { same_lesson?: string } = {}) =>
  get<Data<Lesson | null>>(
    path`${LESSONS_API}/next-lesson/${lessonId}`,
    'Error fetching lessons:',
    params,
    { timeout: 10_000 },
  )

/** Sends the request again after a lost response. "Not found" then means that the first request succeeded. */
function removeFavorite(...request: Parameters<typeof del>) {
  // The repeated request is the same function, so it treats "not found" as success too. Without
  // that, a removal whose response was lost would end in an error although the favourite is gone.
  const sendRequest = () => del<object>(...request).catch(ignoreNotFound({}))
  return sendRequest().catch(recoverLostResponse(sendRequest))
}

/**
 * Without a note, the request carries an explicit null.
 */
export const addFavoriteSentence = (sentence_id: number, note: string | null = null) =>
  post(path`/favorite-sentences`, 'Error adding sentence to favorites:', { sentence_id, note })

/**
 * The path names only the collection, so the sentence is identified by `sentence_id` in the third
 * argument.
 */
export const removeFavoriteSentence = (sentence_id: number) =>
  removeFavorite(path`/favorite-sentences`, 'Error removing sentence from favorites:', {
    sentence_id,
  })

export const fetchFavoriteSentenceReviewList = <Entry>(limit = 10) =>
  getList<Entry>(
    path`/favorite-sentences/review/list`,
    'Error fetching favorite sentence review list:',
    { limit },
  )

/** Resolves to null if the dictionary doesn't contain the word. */
export const fetchVocabularyByWord = <Vocabulary>(word: string) =>
  get<Data<Vocabulary | null>>(path`/vocabularies/word/${word}`, 'Error fetching vocabulary:')

export const addFavoriteVocabulary = (vocabulary_id: number) =>
  post(path`/favorite-vocabularies`, 'Error adding vocabulary to favorites:', { vocabulary_id })

export const removeFavoriteVocabulary = (vocabulary_id: number) =>
  removeFavorite(path`/favorite-vocabularies`, 'Error removing vocabulary from favorites:', {
    vocabulary_id,
  })

/**
 * Takes the vocabulary's id in the path, unlike the calls that add and remove it.
 */
export const checkFavoriteVocabulary = (id: number) =>
  get<{ is_favorite: boolean }>(
    path`/favorite-vocabularies/${id}/check`,
    'Error checking favorite status:',
  )

/**
 * Asks for at most ten entries unless the caller passes another limit.
 */
export const fetchFavoriteVocabularyReviewList = <Entry>(limit = 10) =>
  getList<Entry>(
    path`/favorite-vocabularies/review/list`,
    'Error fetching favorite vocabulary review list:',
    { limit },
  )
