import { parseJsonField } from '@/api/responses'
import { path, post } from '@/api/request'

/** What records are translated into. They are written in the source language, in fields of their own. */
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

/** Some answers carry the map as JSON text. */
export type StoredTranslations = TranslationMap | string | null | undefined

/** Throws when the text is no JSON. */
export const parseTranslations = (stored: StoredTranslations): TranslationMap =>
  (typeof stored === 'string' ? (JSON.parse(stored) as TranslationMap | null) : stored) ?? {}

/** The map to show, and to encode when the record is saved; an unreadable text counts as empty. */
export const translationsOf = (stored: StoredTranslations): TranslationMap =>
  parseJsonField(stored) ?? {}

/** The map as a form sends it; an empty one doesn't travel. */
export const translationsText = (map: TranslationMap) =>
  Object.keys(map).length ? JSON.stringify(map) : null

export const withTranslation = (
  map: TranslationMap,
  language: string,
  field: string,
  text: string,
): TranslationMap => ({ ...map, [language]: { ...map[language], [field]: text } })

/** One field's text in several languages, where the map has none yet. */
export const withMissingTranslations = (
  map: TranslationMap,
  field: string,
  texts: Record<string, string>,
) =>
  Object.entries(texts).reduce(
    (filled, [language, text]) =>
      filled[language]?.[field] ? filled : withTranslation(filled, language, field, text),
    map,
  )

const ADMIN_TRANSLATIONS_API = path`/admin/translations`

export interface TranslateTextRequest {
  text: string
  languages: string[]
  provider: 'gemini'
  source_language: 'en'
}

interface TranslateTextAnswer {
  success: boolean
  data?: { translations?: Record<string, string> } | null
}

/** The caller logs a failure. */
export const translateText = (request: TranslateTextRequest) =>
  post<TranslateTextAnswer>(path`${ADMIN_TRANSLATIONS_API}/translate-text`, null, request)
