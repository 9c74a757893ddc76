import type { Data } from '@/api/responses'
import { toFormData } from '@/api/forms'
import { omitEmpty } from '@/api/query'
import { del, getList, patch, path, post, getRecord } from '@/api/request'
import type { Audio, AudioFormRecord, AudioStatistics } from './types'

export const ADMIN_AUDIOS_API = path`/admin/audios`

export interface AudioListQuery {
  search?: string
  voice_id?: string
  audioable_type?: string
  /** "1", "0", or an empty text for all. */
  is_default: string
  per_page?: string
  page?: number
}

export const fetchAdminAudios = ({ page = 1, ...query }: AudioListQuery) =>
  getList<Audio>(ADMIN_AUDIOS_API, 'Error fetching audios:', {
    ...omitEmpty(query, 'is_default'),
    page: page > 1 ? page : undefined,
  })

export const fetchAdminAudioStats = () =>
  getRecord<AudioStatistics>(path`${ADMIN_AUDIOS_API}/stats`, 'Error fetching stats:')

export const toggleAdminAudioDefault = (id: number) =>
  patch(path`${ADMIN_AUDIOS_API}/${id}/toggle-default`, 'Error toggling default:')

const createAudioForm = (audio: AudioFormRecord) =>
  toFormData([
    ['audioable_type', audio.audioable_type],
    ['audioable_id', audio.audioable_id],
    ['voice_id', audio.voice_id],
    ['audio_file', audio.audio_file],
    ['is_default', audio.is_default],
  ])

export const createAdminAudio = (audio: AudioFormRecord) =>
  post<Data<Audio>>(ADMIN_AUDIOS_API, 'Error adding audio:', createAudioForm(audio))

export const updateAdminAudio = (id: number, audio: AudioFormRecord) =>
  post<Data<Audio>>(
    path`${ADMIN_AUDIOS_API}/${id}`,
    'Error updating audio:',
    createAudioForm(audio),
    {
      headers: { 'X-HTTP-Method-Override': 'PUT' },
    },
  )

export const deleteAdminAudio = (id: number) =>
  del(path`${ADMIN_AUDIOS_API}/${id}`, 'Error deleting audio:')

export const bulkDeleteAdminAudios = (audio_ids: number[]) =>
  del(path`${ADMIN_AUDIOS_API}/bulk`, 'Error bulk deleting audios:', { audio_ids })
