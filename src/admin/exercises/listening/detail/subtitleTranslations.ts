import {
  type StoredTranslations,
  type TranslationMap,
  readTranslationsOrEmpty,
} from '@/admin/kit/translations'

/** An alternative translation of a subtitle that is accepted as a learner's answer. */
export interface SubtitleTranslation {
  en: string
  hint: string
  difficulty: string
  register: string
  score: string
  explanation: string
}

export const newAlternative: SubtitleTranslation = {
  en: '',
  hint: '',
  difficulty: '',
  register: '',
  score: '',
  explanation: '',
}

const fields = Object.keys(newAlternative) as (keyof SubtitleTranslation)[]

const toTranslation = (stored: Record<string, unknown> | null) =>
  Object.fromEntries(
    fields.map((name) => [name, String(stored?.[name] ?? '')]),
  ) as unknown as SubtitleTranslation

const isIndex = (key: string) => /^\d+$/.test(key)

/**
 * Separates the stored `translations` of a subtitle: number keys contain alternative translations, language keys
 * contain texts.
 */
export function readTranslations(stored: unknown) {
  // The stored value can also be an array. Its indexes then serve as the number keys.
  const entries = Object.entries(readTranslationsOrEmpty(stored as StoredTranslations))
  return {
    alternatives: entries.filter(([key]) => isIndex(key)).map(([, entry]) => toTranslation(entry)),
    translations: Object.fromEntries(entries.filter(([key]) => !isIndex(key))),
  }
}

export function writeTranslations(
  alternatives: SubtitleTranslation[],
  translations: TranslationMap,
): string | object {
  const all = Object.fromEntries([...alternatives.entries(), ...Object.entries(translations)])
  return Object.keys(all).length ? JSON.stringify(all) : {}
}
