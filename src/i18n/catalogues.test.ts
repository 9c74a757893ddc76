import { existsSync, readFileSync, readdirSync } from 'node:fs'
import { basename, dirname, join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { languageKey } from '@/api/stored'
import { respondWith } from '@/testing/responses'
import { changeLanguage, i18n, languages, startTranslations } from '.'
import { files } from './files'
import { addTexts, onMissingText } from './translate'

type Tree = { [key: string]: Tree | string | boolean | string[] }

const readTexts = (language: string): Tree =>
  Object.fromEntries(
    readdirSync(`src/i18n/${language}`, { recursive: true, encoding: 'utf8' })
      .filter((file) => file.endsWith('.json'))
      .map((file) => [
        basename(file, '.json'),
        JSON.parse(readFileSync(`src/i18n/${language}/${file}`, 'utf8')) as Tree,
      ]),
  )

/**
 * Returns the key of each text with everything that must be the same in all languages: the type,
 * the length of a list, and the placeholders.
 */
function describeTexts(tree: Tree, prefix = ''): [string, string][] {
  return Object.entries(tree).flatMap(([key, text]): [string, string][] => {
    const path = prefix + key
    if (typeof text === 'object' && !Array.isArray(text)) {
      return describeTexts(text, prefix ? `${path}.` : `${path}:`)
    }
    const placeholders = JSON.stringify(text).match(/\{\{.*?\}\}/g) ?? []
    const kind = Array.isArray(text) ? `list of ${text.length}` : typeof text
    return [[path, [kind, ...placeholders.toSorted()].join(' ')]]
  })
}

/** Server messages exist only in Vietnamese, and `common:minutes` only in English. */
const exceptions = /^(backend:|common:minutes$)/

test.each(languages.map(({ code }) => code))(
  'has the same text keys in "%s" as in "vi"',
  (code) => {
    const shared = (language: string) =>
      Object.fromEntries(
        describeTexts(readTexts(language)).filter(([key]) => !exceptions.test(key)),
      )
    expect(shared(code)).toEqual(shared('vi'))
  },
)

/**
 * Returns the keys that a file looks up with a helper of its own, such as
 * ``const text = (key) => t(`studyLists:form.${key}`)``.
 */
function findHelperKeys(source: string) {
  const helpers = source.matchAll(/const (\w+) = \([^=]*=>\s*t\(`([a-z]\w+:[\w.]*)\$\{\w+\}`/g)
  return [...helpers].flatMap(([, helper, prefix]) => {
    const calls = source.matchAll(new RegExp(`\\b${helper}\\(\\s*'([\\w.]+)'`, 'g'))
    return Array.from(calls, ([, key]) => `${prefix}${key}`)
  })
}

test('has a text for every key that the code uses', () => {
  const keys = new Set(describeTexts(readTexts('vi')).map(([key]) => key))
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => /(?<!\.test)\.tsx?$/.test(file))
    .map((file) => readFileSync(`src/${file}`, 'utf8'))
  const fullKeys = sources.flatMap((source) =>
    Array.from(source.matchAll(/['"]([a-z]\w+:[\w]+(?:\.\w+)*)['"]/g), ([, key]) => key!),
  )
  const helperKeys = sources.flatMap(findHelperKeys)
  const namespaces = new Set([...keys].map((key) => key.split(':')[0]))
  // The code also uses keys that name a group of texts.
  const isGroup = (name: string) => [...keys].some((key) => key.startsWith(`${name}.`))
  const missing = [...fullKeys, ...helperKeys].filter(
    (key) => namespaces.has(key.split(':')[0]) && !keys.has(key) && !isGroup(key),
  )
  expect(fullKeys).not.toEqual([])
  expect(helperKeys).not.toEqual([])
  expect(missing).toEqual([])
  const usedNamespaces = sources.flatMap((source) =>
    [...source.matchAll(/\bt\(\s*['"`](\w+):/g)].map(([, namespace]) => namespace!),
  )
  expect(usedNamespaces.filter((namespace) => !namespaces.has(namespace))).toEqual([])
})

/** Returns a file with everything it imports, except for dynamic imports. */
function collectImports(file: string, found = new Set<string>()) {
  if (found.has(file)) return found
  found.add(file)
  const source = readFileSync(file, 'utf8')
  for (const [, from] of source.matchAll(/^(?:import|export)\b(?! type)[^'"]*'([@.][^']+)'/gm)) {
    const path = from!.startsWith('@/') ? join('src', from!.slice(2)) : join(dirname(file), from!)
    const module = ['.ts', '.tsx', '/index.ts'].map((end) => path + end).find(existsSync)
    if (module) collectImports(module, found)
  }
  return found
}

test('uses only texts from the "start" folder on the first pages and in the navigation bars', () => {
  const firstPages = [...collectImports('src/app/main.tsx')].flatMap((file) =>
    [
      ...readFileSync(file, 'utf8').matchAll(
        /\b(?:startPage|navigationBar)\(\(\) => import\('([^']+)'/g,
      ),
    ].map(([, from]) => `${from!.replace('@', 'src').replace('./', `${dirname(file)}/`)}.tsx`),
  )
  expect(firstPages.length).toBeGreaterThan(5)
  const laterNamespaces = readdirSync('src/i18n/vi').map((file) => basename(file, '.json'))
  const files = new Set(
    ['src/app/main.tsx', ...firstPages].flatMap((file) => [...collectImports(file)]),
  )
  const missing = [...files].flatMap((file) =>
    [...readFileSync(file, 'utf8').matchAll(/['"`]([a-z]\w+):[\w$]/g)]
      .filter(([, namespace]) => laterNamespaces.includes(namespace!))
      .map(([key]) => `${file}: ${key}…`),
  )
  expect(missing).toEqual([])
})

test.each(['vi', 'fr-FR'])(
  'stores the browser’s language "%s" on the first visit',
  async (code) => {
    vi.spyOn(navigator, 'languages', 'get').mockReturnValue([code])
    await startTranslations(files)
    expect(localStorage.getItem(languageKey)).toBe(code)
  },
)

test('shows a missing text in Vietnamese, and the key’s path if there is no text at all', async () => {
  addTexts('vi', { test: { only: 'Chỉ có <b>{{name}}</b> {{count}} {year}', list: ['a', 'b'] } })
  await changeLanguage('en-US')
  expect(i18n.language).toBe('en-US')
  expect(i18n.t('auth:signIn')).toBe('Sign In')
  expect(i18n.t('test:only', { name: '<i>' })).toBe('Chỉ có <b><i></b> {{count}} {year}')
  expect(i18n.t('test:only', { name: null })).toBe('Chỉ có <b></b> {{count}} {year}')
  expect(i18n.t('test:list', { returnObjects: true })).toEqual(['a', 'b'])
  onMissingText(() => {}) // in other tests, a missing text is a failure
  expect(i18n.t('auth:some.missing')).toBe('some.missing')
  expect(document.documentElement.lang).toBe('en')
  await changeLanguage('fr-FR')
  expect(i18n.t('auth:signIn')).toBe('Đăng nhập')
  expect(document.documentElement.lang).toBe('vi')
})

test('requests the texts again when the first request hangs', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  respondWith(() => new Promise(() => {}))
  localStorage.setItem(languageKey, 'th')
  const starting = startTranslations({
    './th/start/index.ts': '/start',
    './th/index.ts': '/others',
  })
  respondWith(() => Response.json({ './late.json': { close: 'Đóng' } }))
  await vi.advanceTimersByTimeAsync(10_000)
  await starting
  expect(i18n.t('late:close')).toBe('Đóng')
})
