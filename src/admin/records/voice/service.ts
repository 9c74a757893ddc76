import type { Data } from '@/api/responses'
import { omitEmpty } from '@/api/query'
import { del, get, getList, patch, path, post, put } from '@/api/request'
import type { Voice, VoiceFormRecord, VoiceStats } from './types'

export const ADMIN_VOICES_API = path`/admin/voices`

export interface VoiceListQuery {
  search?: string
  gender?: string
  active?: string | number
  per_page?: number
  page?: number
  order_by?: string
  order_direction?: string
  /** False returns the whole list. */
  paginate?: boolean
}

export const fetchAdminVoices = (query: VoiceListQuery = {}) =>
  getList<Voice>(ADMIN_VOICES_API, 'Error fetching voices:', omitEmpty({ ...query }, 'active'))

export const fetchAdminVoiceStats = () =>
  get<VoiceStats>(path`${ADMIN_VOICES_API}/stats`, 'Error fetching voice stats:')

export const createAdminVoice = (voice: VoiceFormRecord) =>
  post<Data<Voice>>(ADMIN_VOICES_API, 'Error adding voice:', voice)

export const updateAdminVoice = (id: number, voice: VoiceFormRecord) =>
  put<Data<Voice>>(path`${ADMIN_VOICES_API}/${id}`, 'Error updating voice:', voice)

export const toggleAdminVoiceActive = (id: number) =>
  patch(path`${ADMIN_VOICES_API}/${id}/toggle-active`, 'Error toggling voice status:')

/** Deletes a voice. While recordings use the voice, the server refuses with status 422. */
export const deleteAdminVoice = (id: number) =>
  del(path`${ADMIN_VOICES_API}/${id}`, 'Error deleting voice:')
