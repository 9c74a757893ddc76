import {
  type StoredTranslations,
  type TranslationMap,
  translationsOf,
} from '@/admin/kit/translations'

/** A way to say a line that learners may answer with. */
export interface SubtitleTranslation {
  en: string
  hint: string
  difficulty: string
  register: string
  score: string
  explanation: string
}

export const newRendering: SubtitleTranslation = {
  en: '',
  hint: '',
  difficulty: '',
  register: '',
  score: '',
  explanation: '',
}

const fields = Object.keys(newRendering) as (keyof SubtitleTranslation)[]

const renderingOf = (stored: Record<string, unknown> | null) =>
  Object.fromEntries(
    fields.map((name) => [name, String(stored?.[name] ?? '')]),
  ) as unknown as SubtitleTranslation

const isPlace = (key: string) => /^\d+$/.test(key)

/** A stored line keeps its renderings under their places, beside its texts under their languages. */
export function readTranslations(stored: unknown) {
  // A list has its places as keys too.
  const entries = Object.entries(translationsOf(stored as StoredTranslations))
  return {
    renderings: entries.filter(([key]) => isPlace(key)).map(([, entry]) => renderingOf(entry)),
    translations: Object.fromEntries(entries.filter(([key]) => !isPlace(key))),
  }
}

export function writeTranslations(
  renderings: SubtitleTranslation[],
  translations: TranslationMap,
): string | object {
  const all = Object.fromEntries([...renderings.entries(), ...Object.entries(translations)])
  return Object.keys(all).length ? JSON.stringify(all) : {}
}
