/*
 * Sends the requests with which administrators list, read, create, change and delete sets of
 * flashcards. All of them build on the one base path, and the ones for a single set append its id.
 * Both saving functions take a `FormData` body and send it with `post`.
 */
import type { Data } from '@/api/responses'
import { del, getList, path, post, getRecord } from '@/api/request'
import type { AdminFlashcardSet } from './types'

export const ADMIN_FLASHCARDS_API = path`/admin/flashcards`

interface FlashcardSetQuery {
  search?: string
  lessonId?: number | string
  type?: string
  /** "1" or "0". */
  is_active?: string
  page?: number
  limit?: number
  sortBy?: string
  sortOrder?: 'asc' | 'desc'
}

/**
 * Empty filters become `undefined`, while an `is_active` of "0" is a text that isn't empty and
 * therefore stays. The other query fields override the defaults: `{ page: 3 }` asks for page 3
 * with 10 sets.
 */
export const fetchAdminFlashcardSets = ({
  lessonId,
  type,
  is_active,
  ...query
}: FlashcardSetQuery = {}) =>
  getList<AdminFlashcardSet>(ADMIN_FLASHCARDS_API, 'Error fetching flashcards:', {
    search: '',
    page: 1,
    limit: 10,
    sortBy: 'created_at',
    sortOrder: 'desc',
    ...query,
    lesson_id: lessonId || undefined,
    type: type || undefined,
    is_active: is_active || undefined,
  })

export const fetchAdminFlashcardSet = (id: number | string) =>
  getRecord<AdminFlashcardSet>(path`${ADMIN_FLASHCARDS_API}/${id}`, 'Error fetching flashcard:')

export const createAdminFlashcardSet = (form: FormData) =>
  post<Data<AdminFlashcardSet>>(ADMIN_FLASHCARDS_API, 'Error creating flashcard:', form)

export const updateAdminFlashcardSet = (id: number, form: FormData) =>
  post<Data<AdminFlashcardSet>>(
    path`${ADMIN_FLASHCARDS_API}/${id}`,
    'Error updating flashcard:',
    form,
  )

export const deleteAdminFlashcardSet = (id: number) =>
  del(path`${ADMIN_FLASHCARDS_API}/${id}`, 'Error deleting flashcard:')
