import { expect, test } from 'vitest'
import { newRendering, readTranslations, writeTranslations } from './subtitleTranslations'

const hello = { en: 'Hello.', score: 0.5 }
const read = { ...newRendering, en: 'Hello.', score: '0.5' }
const vi = { text: 'Xin chào.' }

test.each([
  [[hello], [read], {}],
  [{ 1: { en: 'Hi.' }, vi, 0: hello }, [read, { ...newRendering, en: 'Hi.' }], { vi }],
  [JSON.stringify({ 0: hello, vi }), [read], { vi }],
  [{ vi }, [], { vi }],
  ['{', [], {}],
  [null, [], {}],
])('reads alternative translations and texts from %j', (stored, renderings, translations) => {
  expect(readTranslations(stored)).toEqual({ renderings, translations })
})

test('stores alternative translations by index and texts by language', () => {
  expect(writeTranslations([read], { vi })).toBe(JSON.stringify({ 0: read, vi }))
  expect(writeTranslations([], {})).toEqual({})
})
