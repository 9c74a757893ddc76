import { create } from 'zustand'
import { fallbackLanguage, primaryLanguage } from './languages'

export interface Texts {
  [key: string]: Texts | string | string[] | boolean
}
type Values = Record<string, string | number | null | undefined>

export interface TFunction {
  /**
   * Returns the text for a key such as "namespace:path.to.key". Placeholders such as {{name}} are
   * replaced by the values, or by nothing if the value is missing.
   */
  (key: string, values?: Values): string
  /** Returns a list of texts. */
  (key: string, options: { returnObjects: true }): string[]
}

interface State {
  /** The detected or chosen language code, which can contain a region: "en-US". */
  language: string
  /** The loaded texts of each language, by namespace. */
  catalogues: Record<string, Texts>
  /**
   * A new function for each language, so that memoized values that depend on it are calculated
   * again.
   */
  t: TFunction
}

function findText(texts: Texts | undefined, key: string) {
  let node: Texts[string] | undefined = texts
  for (const part of key.replace(':', '.').split('.')) {
    node = typeof node === 'object' && Object.hasOwn(node, part) ? (node as Texts)[part] : undefined
  }
  return node
}

const insertValues = (text: string, values: Values) =>
  text.replace(/\{\{(\w+)\}\}/g, (placeholder, name: string) =>
    name in values ? String(values[name] ?? '') : placeholder,
  )

/** Called when a language has no text for a key, perhaps because its texts haven't loaded yet. */
let handleMissingText = (_language: string, _key: string) => {}
export const onMissingText = (handler: typeof handleMissingText) => (handleMissingText = handler)

function createTranslator(language: string) {
  return ((key: string, values: Values = {}) => {
    for (const code of [primaryLanguage(language), fallbackLanguage]) {
      const found = findText(useTexts.getState().catalogues[code], key)
      if (found !== undefined)
        return typeof found === 'string' ? insertValues(found, values) : found
      handleMissingText(code, key)
    }
    return key.slice(key.indexOf(':') + 1)
  }) as TFunction
}

export const useTexts = create<State>(() => ({
  language: fallbackLanguage,
  catalogues: {},
  t: createTranslator(fallbackLanguage),
}))

export const setLanguage = (language: string) =>
  useTexts.setState({ language, t: createTranslator(language) })

export const addTexts = (language: string, texts: Texts) =>
  useTexts.setState(({ catalogues }) => ({
    catalogues: { ...catalogues, [language]: { ...catalogues[language], ...texts } },
  }))

/**
 * Returns `t` and the current language. The component renders again when the language changes or more
 * texts are loaded.
 */
export function useTranslation() {
  const { t, language } = useTexts()
  return { t, i18n: { t, language } }
}

/** Gives access to the texts outside components. */
export const i18n = {
  t: ((...args: Parameters<TFunction>) => useTexts.getState().t(...args)) as TFunction,
  get language() {
    return useTexts.getState().language
  },
}
