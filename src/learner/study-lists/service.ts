import { toArray } from '@/api/responses'
import { toFormData } from '@/api/forms'
import { del, get, path, post, put, ignoreNotFound } from '@/api/request'
import { renewAnswers } from '@/platform/worker'
import type { StudyList, StudyListForm, StudyListImportResult, StudyListItemForm } from './types'

/** Callers act only on an answer whose `success` is true. */
export interface Answer<T = unknown> {
  success?: boolean | null
  /** Shown to the learner as it stands. */
  message?: string | null
  data: T
}

const lists = path`/studio/study-lists`
const asForm = { headers: { 'Content-Type': 'multipart/form-data' } }

/** What the device kept may be older than what somebody knows already. */
export interface Asked {
  requireFresh: boolean
}

export const fetchStudyLists = (asked?: Asked) =>
  get<Answer<StudyList[]>>(lists, 'Error fetching study lists:', { include_public: false }, asked)
export const fetchPublicStudyLists = (limit = 20, asked?: Asked) =>
  get<Answer<StudyList[]>>(
    path`${lists}/public`,
    'Error fetching public study lists:',
    { limit },
    asked,
  )

/** The list that was made last, until its page opens: that shows it also when it can't be loaded then. */
let justMade: StudyList | undefined

export async function fetchStudyList(
  slug: string,
  asked?: Asked,
): Promise<Answer<StudyList | null>> {
  const made = justMade?.slug === slug && { ...justMade, can_edit: true, items: [] }
  justMade = undefined
  const answer = await get<Answer<StudyList | null>>(
    path`${lists}/${slug}`,
    'Error fetching study list:',
    undefined,
    asked,
  ).catch((failure: unknown): Answer<StudyList | null> => {
    if (made) return { success: true, data: made }
    throw failure
  })
  const list = answer.data
  return { ...answer, data: list && { ...list, items: toArray(list.items) } }
}

/** After a change: neither the overviews nor the list may open as they were before, for want of a network. */
export const renewCopies = (slug?: string) =>
  renewAnswers(
    [lists, path`${lists}/public`, slug ? path`${lists}/${slug}` : lists].map(String),
  ).catch(() => {})

const remove = (...request: Parameters<typeof del>) =>
  del<Answer>(...request).catch(ignoreNotFound<Answer>({ success: true, data: null }))

export async function createStudyList(list: StudyListForm) {
  const answer = await post<Answer<StudyList>>(lists, 'Error creating study list:', list, asForm)
  if (answer.success) justMade = { ...list, image: null, ...answer.data }
  return answer
}
export const updateStudyList = (slug: string, list: StudyListForm) =>
  post<Answer>(path`${lists}/${slug}`, 'Error updating study list:', list, asForm)
export const deleteStudyList = (slug: string) =>
  remove(path`${lists}/${slug}`, 'Error deleting study list:')
/** Without a title the server names the copy. */
export const cloneStudyList = (slug: string, title: string | null = null) =>
  post<Answer<StudyList>>(path`${lists}/${slug}/clone`, 'Error cloning study list:', { title })

export const addStudyListItem = (slug: string, item: StudyListItemForm) =>
  post<Answer>(path`${lists}/${slug}/items/add`, 'Error adding item to study list:', item)
export const updateStudyListItem = (slug: string, id: number, item: StudyListItemForm) =>
  put<Answer>(path`${lists}/${slug}/items/${id}/update`, 'Error updating item:', item)
export const removeStudyListItem = (slug: string, id: number) =>
  remove(path`${lists}/${slug}/items/${id}/remove`, 'Error removing item from study list:')
/** Takes the place of every item of the list, from 0. */
export const reorderStudyListItems = (slug: string, items: { id: number; order: number }[]) =>
  put<Answer>(path`${lists}/${slug}/items/reorder`, 'Error reordering items:', { items })

export type FavoriteType = 'vocabularies' | 'sentences'
/** Without ids, every favorite of the type is added. */
export const addStudyListItemsFromFavorites = (
  slug: string,
  type: FavoriteType,
  ids: number[] = [],
) =>
  post<Answer>(path`${lists}/${slug}/items/add-from-favorites`, 'Error adding from favorites:', {
    type,
    ids,
  })

export const importStudyListJson = (slug: string, file: File) =>
  post<Answer<StudyListImportResult>>(
    path`${lists}/${slug}/import/json`,
    'Error importing JSON file:',
    toFormData([['file', file]]),
  )
/** Takes a spreadsheet, or the pasted lines themselves. */
export const importStudyListExcel = (slug: string, source: File | string) =>
  post<Answer<StudyListImportResult>>(
    path`${lists}/${slug}/import/excel`,
    'Error importing Excel file:',
    toFormData([['file', source]]),
  )
