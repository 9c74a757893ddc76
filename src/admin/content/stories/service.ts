import { postOnce } from '@/admin/kit/postOnce'
import type { ImportError } from '@/api/importErrors'
import type { Data } from '@/api/responses'
import { omitEmpty } from '@/api/query'
import { del, get, getList, path, post } from '@/api/request'
import type { Story } from './types'

export const ADMIN_STORIES_API = path`/admin/stories`

interface StoryQuery {
  search?: string
  level_id?: string
  /** "1" for active stories, "0" for inactive ones, or an empty text for all. */
  active: string
  per_page?: string
  page?: number
}

export const fetchAdminStories = ({ page = 1, ...query }: StoryQuery) =>
  getList<Story>(ADMIN_STORIES_API, 'Error fetching stories:', {
    ...omitEmpty(query, 'active'),
    page: page > 1 ? page : undefined,
  })

export const fetchAdminStory = (id: string) =>
  get<Data<Story>>(path`${ADMIN_STORIES_API}/${id}`, 'Error fetching story:')

export const createAdminStory = (form: FormData) =>
  post<Data<Story>>(ADMIN_STORIES_API, 'Error adding story:', form)

export const updateAdminStory = (id: number, form: FormData) =>
  post<Data<Story>>(path`${ADMIN_STORIES_API}/${id}`, 'Error updating story:', form)

export const deleteAdminStory = (id: number) =>
  del(path`${ADMIN_STORIES_API}/${id}`, 'Error deleting story:')

interface ImportResponse {
  imported_count: number
  total_count: number
  errors?: ImportError[] | null
}

export const importAdminStories = (stories: unknown[]) =>
  postOnce<ImportResponse>(path`${ADMIN_STORIES_API}/import/json`, 'Import error:', { stories })
