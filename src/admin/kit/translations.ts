import { parseJsonField } from '@/api/responses'
import { path, post } from '@/api/request'

/**
 * The languages into which records are translated. The source text itself is in the record's own
 * fields.
 */
export const TRANSLATION_LANGUAGES = [
  { code: 'vi', name: 'Vietnamese' },
  { code: 'hi', name: 'Hindi' },
  { code: 'id', name: 'Indonesian' },
  { code: 'th', name: 'Thailand' },
  { code: 'ja', name: 'Japanese' },
  { code: 'zh', name: 'Chinese' },
]

/** Translated texts by language code and field name. */
export type TranslationMap = Record<string, Record<string, string>>

/** The server sends translations as an object or as JSON text. */
export type StoredTranslations = TranslationMap | string | null | undefined

/** Throws an error if the text is not valid JSON. */
export const parseTranslations = (stored: StoredTranslations): TranslationMap =>
  (typeof stored === 'string' ? (JSON.parse(stored) as TranslationMap | null) : stored) ?? {}

/** Reads translations for a form. Invalid JSON text counts as empty. */
export const readTranslationsOrEmpty = (stored: StoredTranslations): TranslationMap =>
  parseJsonField(stored) ?? {}

/** Returns translations as JSON text for a request, or null if there are none. */
export const stringifyTranslations = (map: TranslationMap) =>
  Object.keys(map).length ? JSON.stringify(map) : null

export const setTranslation = (
  map: TranslationMap,
  language: string,
  field: string,
  text: string,
): TranslationMap => ({ ...map, [language]: { ...map[language], [field]: text } })

/** Adds the translations of one field, but keeps those that already exist. */
export const addMissingTranslations = (
  map: TranslationMap,
  field: string,
  texts: Record<string, string>,
) =>
  Object.entries(texts).reduce(
    (result, [language, text]) =>
      result[language]?.[field] ? result : setTranslation(result, language, field, text),
    map,
  )

const ADMIN_TRANSLATIONS_API = path`/admin/translations`

export interface TranslateTextRequest {
  text: string
  languages: string[]
  provider: 'gemini'
  source_language: 'en'
}

interface TranslateTextResponse {
  success: boolean
  data?: { translations?: Record<string, string> } | null
}

/** Callers have to log failures themselves. */
export const translateText = (request: TranslateTextRequest) =>
  post<TranslateTextResponse>(path`${ADMIN_TRANSLATIONS_API}/translate-text`, null, request)
