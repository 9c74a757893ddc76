import i18n, { type ResourceKey } from 'i18next'
import { initReactI18next } from 'react-i18next'
import { stored } from '@/api/stored'
import { fallbackLanguage, primaryLanguage } from './languages'

export { languages, primaryLanguage } from './languages'
export { i18n }

/**
 * A language's texts are one chunk, fetched when the language is first needed: all seven together
 * would more than double the first page.
 */
const catalogues = import.meta.glob<Record<string, ResourceKey>>('./*/index.ts', {
  import: 'default',
})

const catalogueOf = (code: string) => catalogues[`./${primaryLanguage(code)}/index.ts`]

const loaded = new Map<string, Promise<void>>()

function loadLanguage(code: string): Promise<void> {
  const language = primaryLanguage(code)
  const load = catalogueOf(code)
  if (!load) return Promise.resolve() // shown in the fallback language
  const under = loaded.get(language)
  if (under) return under
  const loading = load().then((files) => {
    for (const [file, texts] of Object.entries(files)) {
      const namespace = file.slice('./'.length, -'.json'.length)
      i18n.addResourceBundle(language, namespace, texts, false, true, { silent: true })
    }
    // After a first attempt that failed, the page is already there without these texts.
    if ([fallbackLanguage, currentLanguage()].includes(language)) {
      i18n.emit('languageChanged', i18n.language)
    }
  })
  loaded.set(language, loading)
  loading.catch(() => loaded.delete(language))
  return loading
}

const loadOrFallBack = (code: string) =>
  loadLanguage(code).catch((error: unknown) => {
    console.warn(`The texts of "${code}" could not be loaded:`, error)
  })

const languageKey = 'language'

/** Takes the language last used, else the browser's first, and resolves once its texts and the fallback's are there. */
export async function startTranslations(): Promise<void> {
  i18n.on('languageChanged', (code) => {
    document.documentElement.lang = dateLanguage()
    stored.set(languageKey, code)
  })
  await i18n.use(initReactI18next).init({
    resources: {},
    lng: stored.get(languageKey) || navigator.languages?.[0] || fallbackLanguage,
    fallbackLng: fallbackLanguage,
    load: 'languageOnly',
    defaultNS: false,
    nsSeparator: ':',
    keySeparator: '.',
    interpolation: { escapeValue: false },
    react: { useSuspense: false },
  })
  await Promise.all([loadOrFallBack(i18n.language), loadOrFallBack(fallbackLanguage)])
}

export function loadOtherLanguages() {
  for (const file of Object.keys(catalogues)) void loadOrFallBack(file.split('/')[1]!)
}

let wanted = ''

/** Switches the interface to a language and remembers it; the latest call wins. */
export async function changeLanguage(code: string): Promise<void> {
  wanted = code
  await loadOrFallBack(code)
  if (wanted === code && i18n.language !== code) await i18n.changeLanguage(code)
}

/** The current language without its region, as the server stores it. */
export const currentLanguage = () => primaryLanguage(i18n.language || fallbackLanguage)

/** The language that the texts are in, for what the browser writes between them: dates above all. */
export const dateLanguage = () =>
  catalogueOf(i18n.language) ? currentLanguage() : fallbackLanguage
