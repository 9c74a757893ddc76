import { create } from 'zustand'
import { fallbackLanguage, primaryLanguage } from './languages'

export interface Texts {
  [key: string]: Texts | string | string[] | boolean
}
type Values = Record<string, string | number | null | undefined>

export interface TFunction {
  /** The text of "namespace:path.to.key"; {{names}} in it are replaced by the values. */
  (key: string, values?: Values): string
  /** The list that is stored there. */
  (key: string, options: { returnObjects: true }): string[]
}

interface State {
  /** As it was detected or chosen: "en-US" stays so. */
  language: string
  /** Each language's texts by namespace, as far as they have come. */
  catalogues: Record<string, Texts>
  /** Another function for each language, so that what is derived from texts follows. */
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
  text.replace(/\{\{(\w+)\}\}/g, (placeholder, name: string) => String(values[name] ?? placeholder))

/** What to do about a language whose catalogue lacks a text, perhaps because it hasn't come yet. */
let handleMissingText = (_language: string) => {}
export const onMissingText = (handler: typeof handleMissingText) => (handleMissingText = handler)

function createTranslator(language: string) {
  return ((key: string, values: Values = {}) => {
    for (const code of [primaryLanguage(language), fallbackLanguage]) {
      const found = findText(useTexts.getState().catalogues[code], key)
      if (found !== undefined)
        return typeof found === 'string' ? insertValues(found, values) : found
      handleMissingText(code)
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

/** The texts for a component, which renders anew when the language changes or texts arrive. */
export function useTranslation() {
  const { t, language } = useTexts()
  return { t, i18n: { t, language } }
}

/** The same for code outside of components. */
export const i18n = {
  t: ((...args: Parameters<TFunction>) => useTexts.getState().t(...args)) as TFunction,
  get language() {
    return useTexts.getState().language
  },
}
