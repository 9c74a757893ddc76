import { expect, test } from 'vitest'
import { newAlternative, readTranslations, writeTranslations } from './subtitleTranslations'

const hello = { en: 'Hello.', score: 0.5 }
const read = { ...newAlternative, en: 'Hello.', score: '0.5' }
const vi = { text: 'Xin chào.' }

test.each([
  [[hello], [read], {}],
  [{ 1: { en: 'Hi.' }, vi, 0: hello }, [read, { ...newAlternative, en: 'Hi.' }], { vi }],
  [JSON.stringify({ 0: hello, vi }), [read], { vi }],
  [{ vi }, [], { vi }],
  ['{', [], {}],
  [null, [], {}],
])('reads alternative translations and texts from %j', (stored, alternatives, translations) => {
  expect(readTranslations(stored)).toEqual({ alternatives, translations })
})

test('stores alternative translations by index and texts by language', () => {
  expect(writeTranslations([read], { vi })).toBe(JSON.stringify({ 0: read, vi }))
  expect(writeTranslations([], {})).toEqual({})
})
