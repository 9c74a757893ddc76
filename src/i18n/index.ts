import { languageKey, stored } from '@/api/stored'
import { transport } from '@/api/transport'
import type { files as allFiles } from './files'
import { fallbackLanguage, primaryLanguage } from './languages'
import { type Texts, addTexts, i18n, onMissingText, setLanguage, useTexts } from './translate'

export { languages, primaryLanguage } from './languages'
export { type TFunction, i18n, useTranslation } from './translate'

type Part = 'start/' | ''

async function fetchTexts(url: string) {
  const { status, body } = await transport.send({ method: 'GET', url, headers: new Headers() })
  if (status !== 200) throw new Error(`${url}: ${status}`)
  return JSON.parse(body as string) as Texts
}

/** The start gives them: their names change with each text, and every page imports this module. */
let files: typeof allFiles = {}

const retryDelay = 3000
const runningRequests = new Map<string, Promise<void>>()

/** Pages are shown once their texts are there (`page`). What is missing all the same appears when it comes. */
function loadPart(language: string, part: Part): Promise<void> {
  const name = `./${language}/${part}index.ts`
  const textFile = files[name]
  if (!textFile) return Promise.resolve()
  const running = runningRequests.get(name)
  if (running) return running
  const load = () => (typeof textFile === 'string' ? fetchTexts(textFile) : textFile())
  const newRequest = load()
    .catch(load) // a single request may get lost
    .then((files) => {
      const texts = Object.entries(files).map(([name, texts]) => [name.slice(2, -5), texts])
      addTexts(language, Object.fromEntries(texts) as Texts)
    })
    .catch((error: unknown) => {
      runningRequests.delete(name)
      console.warn(`Texts of "${language}" could not be loaded:`, error)
      // What shows keys in their place then draws anew, and asks again.
      setTimeout(() => addTexts(language, {}), retryDelay)
    })
  runningRequests.set(name, newRequest)
  return newRequest
}

/** The language whose texts are shown for a code: languages without any are shown in the fallback. */
const displayedLanguage = (code: string) => {
  const language = primaryLanguage(code)
  return `./${language}/index.ts` in files ? language : fallbackLanguage
}

let needsAllTexts = false

const loadLanguage = (code: string) =>
  Promise.all([
    loadPart(displayedLanguage(code), 'start/'),
    needsAllTexts && loadPart(displayedLanguage(code), ''),
  ])

/** For all but the first pages. Resolves also when the texts can't be had: the page is there without them. */
export async function loadAllTexts() {
  needsAllTexts = true
  await loadLanguage(i18n.language)
}

onMissingText((language) => {
  void loadPart(language, 'start/')
  void loadPart(language, '')
})

useTexts.subscribe(({ language }, previous) => {
  if (language === previous.language) return
  document.documentElement.lang = displayedLanguage(language)
  stored.set(languageKey, language)
})

/** Takes the language last used, else the browser's first, and resolves once its first texts are there. */
export async function startTranslations(textFiles: typeof files) {
  files = textFiles
  const language = stored.get(languageKey) || navigator.languages?.[0] || fallbackLanguage
  stored.set(languageKey, language) // the fallback is no change, which would store it
  setLanguage(language)
  await loadLanguage(i18n.language)
}

let latestChoice = ''

/** Switches the interface to a language and remembers it; the latest call wins. */
export async function changeLanguage(code: string): Promise<void> {
  latestChoice = code
  await loadLanguage(code)
  if (latestChoice === code && i18n.language !== code) setLanguage(code)
}

/** The current language without its region, as the server stores it. */
export const currentLanguage = () => primaryLanguage(i18n.language)

/** The language that the texts are in, for what the browser writes between them: dates above all. */
export const dateLanguage = () => displayedLanguage(i18n.language)
