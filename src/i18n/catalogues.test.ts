import { readFileSync, readdirSync } from 'node:fs'
import { expect, test } from 'vitest'
import { i18n, languages } from '.'

type Tree = { [key: string]: Tree | string | boolean | string[] }

const read = (language: string): Tree =>
  Object.fromEntries(
    readdirSync(`src/i18n/${language}`)
      .filter((file) => file.endsWith('.json'))
      .map((file) => [
        file.replace('.json', ''),
        JSON.parse(readFileSync(`src/i18n/${language}/${file}`, 'utf8')) as Tree,
      ]),
  )

/** Each leaf's key with what must be the same in every language: its kind, length and placeholders. */
function leaves(tree: Tree, prefix = ''): [string, string][] {
  return Object.entries(tree).flatMap(([key, leaf]): [string, string][] => {
    const path = prefix + key
    if (typeof leaf === 'object' && !Array.isArray(leaf)) {
      return leaves(leaf, prefix ? `${path}.` : `${path}:`)
    }
    const placeholders = JSON.stringify(leaf).match(/\{\{.*?\}\}/g) ?? []
    const kind = Array.isArray(leaf) ? `list of ${leaf.length}` : typeof leaf
    return [[path, [kind, ...placeholders.toSorted()].join(' ')]]
  })
}

/** Server texts that only the Vietnamese catalogue holds, and a word that only "en" has. */
const exceptions = /^(backend:|common:minutes$)/

test.each(languages.map(({ code }) => code))('"%s" holds the same keys as "vi"', (code) => {
  const shared = (language: string) =>
    Object.fromEntries(leaves(read(language)).filter(([key]) => !exceptions.test(key)))
  expect(shared(code)).toEqual(shared('vi'))
})

test('every key that the code names has a text', () => {
  const keys = new Set(leaves(read('vi')).map(([key]) => key))
  const sources = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => /(?<!\.test)\.tsx?$/.test(file))
    .map((file) => readFileSync(`src/${file}`, 'utf8'))
  const named = sources.flatMap((source) => [
    ...source.matchAll(/['"]([a-z]\w+:[\w]+(?:\.\w+)*)['"]/g),
  ])
  const namespaces = new Set([...keys].map((key) => key.split(':')[0]))
  const missing = named
    .map((match) => match[1]!)
    .filter((key) => namespaces.has(key.split(':')[0]) && !keys.has(key))
  expect(named.length).toBeGreaterThan(0)
  expect(missing).toEqual([])
})

test('a text that a language lacks is Vietnamese, and an unknown key shows its path', async () => {
  i18n.addResourceBundle('vi', 'test', { only: 'Chỉ có <b>{{name}}</b> {{count}}' })
  await i18n.changeLanguage('en-US')
  expect(i18n.t('auth:signIn')).toBe('Sign In')
  expect(i18n.t('test:only', { name: '<i>' })).toBe('Chỉ có <b><i></b> {{count}}')
  expect(i18n.t('auth:some.missing')).toBe('some.missing')
  expect(document.documentElement.lang).toBe('en')
  await i18n.changeLanguage('fr-FR')
  expect(i18n.t('auth:signIn')).toBe('Đăng nhập')
  expect(document.documentElement.lang).toBe('vi')
})
