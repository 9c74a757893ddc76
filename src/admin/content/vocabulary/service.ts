import { postOnce } from '@/admin/kit/postOnce'
import { getFile, path, post } from '@/api/request'
import { toFormData } from '@/api/forms'
import { ADMIN_VOCABULARIES_API } from '@/admin/records/vocabulary/service'
import type { Filters } from './VocabularyFilterBar'

export type GeneratedPart = 'text-to-speech' | 'generate-image' | 'generate-content'

export const generateVocabularyPart = (id: number, part: GeneratedPart) =>
  post(path`${ADMIN_VOCABULARIES_API}/${id}/${part}`, `Error in ${part} for vocabulary:`, {})

export const generateAllAdminVocabularyAudio = () =>
  postOnce(
    path`${ADMIN_VOCABULARIES_API}/generate/all-vocabularies`,
    'Error generating audio for all vocabularies:',
  )

export const exportAdminVocabularies = ({ search, category, level, display_option }: Filters) =>
  getFile(path`${ADMIN_VOCABULARIES_API}/export/excel`, 'Export error:', {
    search,
    category,
    level,
    display_option: display_option || undefined,
  })

export type ImportType = 'excel' | 'json'

export const importAdminVocabularies = (type: ImportType, file: File) =>
  postOnce<{ count?: number | null }>(
    path`${ADMIN_VOCABULARIES_API}/import/${type}`,
    'Import error:',
    toFormData([['file', file]]),
  )
