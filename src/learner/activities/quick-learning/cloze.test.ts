import { expect, test, vi } from 'vitest'
import { clozeOf, isRight, storedPath } from './cloze'
import type { TopicStudyItem } from './service'

const sentence = (name: string): TopicStudyItem => ({ type: 'sentence', data: { id: 1, name } })

test.each([
  ["It's chilly and rainy.", 0, "It's [chilly] and rainy."],
  ["It's chilly and rainy.", 0.99, "It's chilly [and] rainy."],
  ['Sand and water.', 0.99, 'Sand [and] water.'],
  ["I'm ok.", 0.99, "I'm [ok]"],
  ['– 25 –', 0.5, '– [25] –'],
])('%s, drawn at %f', (text, drawn, shown) => {
  vi.spyOn(Math, 'random').mockReturnValue(drawn)
  const { before, expected, after } = clozeOf(sentence(text))
  expect([before, `[${expected}]`, after].filter(Boolean).join(' ')).toBe(shown)
})

test('an answer counts whatever its capitals and signs; a whole word is asked as it is', () => {
  const cloze = clozeOf({ type: 'vocabulary', data: { id: 1, word: 'thank you' } })
  expect(cloze).toEqual({ before: '', after: '', expected: 'thank you' })
  expect([' Thank You! ', 'thank'].map((answer) => isRight(answer, cloze))).toEqual([true, false])
})

test('sounds are known by their path below any storage', () => {
  expect(storedPath('http://localhost:8000/storage/a/storage/b.mp3')).toBe('a/storage/b.mp3')
  expect(storedPath('https://example.com/b.mp3')).toBe('https://example.com/b.mp3')
})
