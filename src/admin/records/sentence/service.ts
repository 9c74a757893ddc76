import { postOnce } from '@/admin/kit/postOnce'
import type { Data, PagedResponse } from '@/api/responses'
import { toFormData } from '@/api/forms'
import { del, getList, path, post } from '@/api/request'
import type { Sentence, SentenceListQuery } from './types'

export const ADMIN_SENTENCES_API = path`/admin/sentences`

const createQuery = ({ display_option, ...query }: SentenceListQuery) => ({
  search: '',
  level: '',
  topic: '',
  page: 1,
  limit: 10,
  sortBy: 'createdAt',
  sortOrder: 'desc',
  ...query,
  display_option: display_option || undefined,
})

interface SentenceList extends PagedResponse<Sentence> {
  /** Sent instead of `data` by some servers. */
  sentences?: Sentence[] | null
}

export const fetchAdminSentences = (query: SentenceListQuery = {}): Promise<SentenceList> =>
  getList<Sentence>(ADMIN_SENTENCES_API, 'Error fetching sentences:', createQuery(query))

/** Fetches the sentences that learners can see. Pickers search this list. */
export const fetchSentences = (query: SentenceListQuery = {}) =>
  getList<Sentence>(path`/sentences`, 'Error fetching sentences:', createQuery(query))

export const createAdminSentence = (form: FormData) =>
  post<Data<Sentence>>(ADMIN_SENTENCES_API, 'Error creating sentence:', form)

export const updateAdminSentence = (id: number, form: FormData) =>
  post<Data<Sentence>>(path`${ADMIN_SENTENCES_API}/${id}`, 'Error updating sentence:', form)

export const deleteAdminSentence = (id: number) =>
  del(path`${ADMIN_SENTENCES_API}/${id}`, 'Error deleting sentence:')

/** Generates a recording of a sentence and stores it in the sentence's record. */
export const convertAdminSentenceToSpeech = (id: number, language: 'en' | 'vn') =>
  post(
    path`${ADMIN_SENTENCES_API}/${id}/text-to-speech`,
    'Error text to speech sentence:',
    toFormData([['language', language]]),
  )

export const generateAllAdminSentenceAudio = () =>
  postOnce(path`${ADMIN_SENTENCES_API}/generate/all-sentences`, 'Error generate audio sentences:')

/** Imports sentences from an Excel file. The caller has to log failures. */
export const importAdminSentencesExcel = (file: File, onProgress: (percent: number) => void) =>
  postOnce<{ success?: boolean | null }>(
    path`${ADMIN_SENTENCES_API}/import/excel`,
    null,
    toFormData([['file', file]]),
    {
      onUploadProgress: ({ loaded, total }) =>
        onProgress(total ? Math.round((loaded * 100) / total) : 0),
    },
  )
