import { toArray } from '@/api/responses'
import { toFormData } from '@/api/forms'
import { del, get, path, post, put, ignoreNotFound } from '@/api/request'
import { refreshCachedResponses } from '@/platform/worker'
import {
  type StudyList,
  type StudyListForm,
  type StudyListImportResult,
  type StudyListItemForm,
  toItemForm,
} from './types'

/** The server can refuse a request with status 200, so callers must check `success`. */
export interface StudyListResponse<T = unknown> {
  success?: boolean | null
  /** A text from the server, shown to the learner unchanged. */
  message?: string | null
  data: T
}

const listsPath = path`/studio/study-lists`
const multipart = { headers: { 'Content-Type': 'multipart/form-data' } }

export interface FetchOptions {
  /** Makes the request fail instead of returning a cached response. */
  requireFresh: boolean
}

export const fetchStudyLists = (options?: FetchOptions) =>
  get<StudyListResponse<StudyList[]>>(
    listsPath,
    'Error fetching study lists:',
    { include_public: false },
    options,
  )
export const fetchPublicStudyLists = (limit = 20, options?: FetchOptions) =>
  get<StudyListResponse<StudyList[]>>(
    path`${listsPath}/public`,
    'Error fetching public study lists:',
    { limit },
    options,
  )

let justCreatedList: StudyList | undefined

/**
 * Returns the list if the learner has just created it. The list's page shows this record if the first request fails.
 * Later calls return undefined, because the list may have changed.
 */
function takeJustCreatedList(slug: string): StudyList | undefined {
  const list = justCreatedList
  justCreatedList = undefined
  return list?.slug === slug ? { ...list, can_edit: true, items: [] } : undefined
}

export async function fetchStudyList(
  slug: string,
  options?: FetchOptions,
): Promise<StudyListResponse<StudyList | null>> {
  const newList = takeJustCreatedList(slug)
  const response = await get<StudyListResponse<StudyList | null>>(
    path`${listsPath}/${slug}`,
    'Error fetching study list:',
    undefined,
    options,
  ).catch((failure: unknown): StudyListResponse<StudyList | null> => {
    if (newList) return { success: true, data: newList }
    throw failure
  })
  const list = response.data
  // Items that were added from favorites can lack texts of their own, so take those of the favorite.
  const items = toArray(list?.items).map((item) => ({ ...item, ...toItemForm(item) }))
  return { ...response, data: list && { ...list, items } }
}

/** Call this after a change. Otherwise, pages opened without a network would show the old state. */
export const refreshCachedStudyLists = (slug?: string) =>
  refreshCachedResponses(
    [listsPath, path`${listsPath}/public`, slug ? path`${listsPath}/${slug}` : listsPath].map(
      String,
    ),
  ).catch(() => {})

const deleteIfExists = (...request: Parameters<typeof del>) =>
  del<StudyListResponse>(...request).catch(
    ignoreNotFound<StudyListResponse>({ success: true, data: null }),
  )

export async function createStudyList(list: StudyListForm) {
  const response = await post<StudyListResponse<StudyList>>(
    listsPath,
    'Error creating study list:',
    list,
    multipart,
  )
  if (response.success) justCreatedList = { ...list, image: null, ...response.data }
  return response
}
export const updateStudyList = (slug: string, list: StudyListForm) =>
  post<StudyListResponse>(path`${listsPath}/${slug}`, 'Error updating study list:', list, multipart)
export const deleteStudyList = (slug: string) =>
  deleteIfExists(path`${listsPath}/${slug}`, 'Error deleting study list:')
/** Without a title, the server chooses a name for the copy. */
export const cloneStudyList = (slug: string, title: string | null = null) =>
  post<StudyListResponse<StudyList>>(
    path`${listsPath}/${slug}/clone`,
    'Error cloning study list:',
    { title },
  )

export const addStudyListItem = (slug: string, item: StudyListItemForm) =>
  post<StudyListResponse>(
    path`${listsPath}/${slug}/items/add`,
    'Error adding item to study list:',
    item,
  )
export const updateStudyListItem = (slug: string, id: number, item: StudyListItemForm) =>
  put<StudyListResponse>(
    path`${listsPath}/${slug}/items/${id}/update`,
    'Error updating item:',
    item,
  )
export const removeStudyListItem = (slug: string, id: number) =>
  deleteIfExists(
    path`${listsPath}/${slug}/items/${id}/remove`,
    'Error removing item from study list:',
  )
/** `items` must contain every item of the list. `order` starts at 0. */
export const reorderStudyListItems = (slug: string, items: { id: number; order: number }[]) =>
  put<StudyListResponse>(path`${listsPath}/${slug}/items/reorder`, 'Error reordering items:', {
    items,
  })

export type FavoriteType = 'vocabularies' | 'sentences'
/** Without ids, the server adds every favorite of the type. */
export const addStudyListItemsFromFavorites = (
  slug: string,
  type: FavoriteType,
  ids: number[] = [],
) =>
  post<StudyListResponse>(
    path`${listsPath}/${slug}/items/add-from-favorites`,
    'Error adding from favorites:',
    {
      type,
      ids,
    },
  )

export const importStudyListJson = (slug: string, file: File) =>
  post<StudyListResponse<StudyListImportResult>>(
    path`${listsPath}/${slug}/import/json`,
    'Error importing JSON file:',
    toFormData([['file', file]]),
  )
/** `source` is a spreadsheet file or pasted text. */
export const importStudyListExcel = (slug: string, source: File | string) =>
  post<StudyListResponse<StudyListImportResult>>(
    path`${listsPath}/${slug}/import/excel`,
    'Error importing Excel file:',
    toFormData([['file', source]]),
  )
