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

const pause = 3000
const loading = new Map<string, Promise<void>>()

/** Pages are shown once their texts are there (`page`). What is missing all the same appears when it comes. */
function loadPart(language: string, part: Part): Promise<void> {
  const name = `./${language}/${part}index.ts`
  const file = files[name]
  if (!file) return Promise.resolve()
  const under = loading.get(name)
  if (under) return under
  const load = () => (typeof file === 'string' ? fetchTexts(file) : file())
  const running = load()
    .catch(load) // a single request may get lost
    .then((files) => {
      const texts = Object.entries(files).map(([name, texts]) => [name.slice(2, -5), texts])
      addTexts(language, Object.fromEntries(texts) as Texts)
    })
    .catch((error: unknown) => {
      loading.delete(name)
      console.warn(`Texts of "${language}" could not be loaded:`, error)
      // What shows keys in their place then draws anew, and asks again.
      setTimeout(() => addTexts(language, {}), pause)
    })
  loading.set(name, running)
  return running
}

/** The language whose texts are shown for a code: languages without any are shown in the fallback. */
const shownLanguage = (code: string) => {
  const language = primaryLanguage(code)
  return `./${language}/index.ts` in files ? language : fallbackLanguage
}

let needsAll = false

const loadLanguage = (code: string) =>
  Promise.all([
    loadPart(shownLanguage(code), 'start/'),
    needsAll && loadPart(shownLanguage(code), ''),
  ])

/** For all but the first pages. Resolves also when the texts can't be had: the page is there without them. */
export async function loadAllTexts() {
  needsAll = true
  await loadLanguage(i18n.language)
}

onMissingText((language) => {
  void loadPart(language, 'start/')
  void loadPart(language, '')
})

useTexts.subscribe(({ language }, before) => {
  if (language === before.language) return
  document.documentElement.lang = shownLanguage(language)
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

let wanted = ''

/** Switches the interface to a language and remembers it; the latest call wins. */
export async function changeLanguage(code: string): Promise<void> {
  wanted = code
  await loadLanguage(code)
  if (wanted === code && i18n.language !== code) setLanguage(code)
}

/** The current language without its region, as the server stores it. */
export const currentLanguage = () => primaryLanguage(i18n.language)

/** The language that the texts are in, for what the browser writes between them: dates above all. */
export const dateLanguage = () => shownLanguage(i18n.language)
