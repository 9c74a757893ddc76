import { languageKey, stored } from '@/api/stored'
import { transport } from '@/api/transport'
import type { files } from './files'
import { fallbackLanguage, primaryLanguage } from './languages'
import { type Texts, addTexts, i18n, onMissingText, setLanguage, useTexts } from './translate'

export { languages, primaryLanguage } from './languages'
export { type TFunction, i18n, useTranslation } from './translate'

/** Each language has one bundle with the texts of the first pages, and one with all others. */
type TextBundle = 'start' | 'others'

const getBundleKey = (language: string, bundle: TextBundle) =>
  bundle === 'start' ? `./${language}/start/index.ts` : `./${language}/index.ts`

/** Returns "common" for "./common.json". */
const toNamespace = (fileName: string) => fileName.slice(2, -5)

async function fetchTexts(url: string, timeout: number) {
  const request = { method: 'GET', url, headers: new Headers(), timeout }
  const { status, body } = await transport.send(request)
  if (status !== 200) throw new Error(`${url}: ${status}`)
  return JSON.parse(body as string) as Texts
}

/**
 * The addresses of the text bundles, set by `startTranslations`. An address changes whenever a text
 * in its bundle changes. If this module imported the addresses, its own file would change, too, and
 * learners would have to download the code of all pages again.
 */
let bundleSources: typeof files = {}

const retryDelay = 3000

/** Renders all texts again. This requests the texts that are still missing. */
const retryMissingTexts = (language: string) => addTexts(language, {})

const textRequests = new Map<string, Promise<void>>()

/**
 * Loads the texts of a language, if they aren't loaded yet. If this fails, pages appear without
 * texts at first, and the request is repeated later.
 */
function loadTextBundle(language: string, bundle: TextBundle): Promise<void> {
  const key = getBundleKey(language, bundle)
  const source = bundleSources[key]
  if (!source) return Promise.resolve()
  const earlierRequest = textRequests.get(key)
  if (earlierRequest) return earlierRequest
  const load = (timeout: number) =>
    typeof source === 'string' ? fetchTexts(source, timeout) : source()
  // The page stays white until its texts have loaded, so a request that hangs must end soon. The second
  // try has more time, for slow networks.
  const request = load(10_000)
    .catch(() => load(60_000))
    .then((textsByFileName) => {
      const textsByNamespace = Object.entries(textsByFileName).map(([fileName, texts]) => [
        toNamespace(fileName),
        texts,
      ])
      addTexts(language, Object.fromEntries(textsByNamespace) as Texts)
    })
    .catch((error: unknown) => {
      textRequests.delete(key)
      console.warn(`Texts of "${language}" could not be loaded:`, error)
      setTimeout(() => retryMissingTexts(language), retryDelay)
    })
  textRequests.set(key, request)
  return request
}

/**
 * Returns the language in which texts are shown. This is the fallback if there are no texts for the
 * code.
 */
const displayedLanguage = (code: string) => {
  const language = primaryLanguage(code)
  return getBundleKey(language, 'others') in bundleSources ? language : fallbackLanguage
}

let needsAllTexts = false

const loadNeededTexts = (code: string) =>
  Promise.all([
    loadTextBundle(displayedLanguage(code), 'start'),
    needsAllTexts && loadTextBundle(displayedLanguage(code), 'others'),
  ])

/**
 * Loads the texts that the first pages don't need. Also resolves after a failure, because pages can
 * appear without texts.
 */
export async function loadAllTexts() {
  needsAllTexts = true
  await loadNeededTexts(i18n.language)
}

onMissingText((language) => {
  void loadTextBundle(language, 'start')
  void loadTextBundle(language, 'others')
})

useTexts.subscribe(({ language }, previous) => {
  if (language === previous.language) return
  document.documentElement.lang = displayedLanguage(language)
  stored.set(languageKey, language)
})

/**
 * Starts with the last used language, or with the browser's first one. Resolves when the first
 * texts are loaded.
 */
export async function startTranslations(sources: typeof files) {
  bundleSources = sources
  const language = stored.get(languageKey) || navigator.languages?.[0] || fallbackLanguage
  stored.set(languageKey, language) // if it is the fallback, `setLanguage` changes nothing and doesn't store it
  setLanguage(language)
  await loadNeededTexts(i18n.language)
}

let latestChoice = ''

/**
 * Switches the interface to another language and stores the choice. If calls overlap, the last one
 * wins.
 */
export async function changeLanguage(code: string): Promise<void> {
  latestChoice = code
  await loadNeededTexts(code)
  if (latestChoice === code && i18n.language !== code) setLanguage(code)
}

/** Returns the current language without its region, as the server stores it. */
export const currentLanguage = () => primaryLanguage(i18n.language)

/**
 * Returns the language for formatting dates. It is the language of the texts around them, which can
 * be the fallback.
 */
export const dateLanguage = () => displayedLanguage(i18n.language)
