import { expect, test, vi } from 'vitest'
import { createCloze, getItemContent, isCorrectAnswer, getStoragePath } from './cloze'
import type { TopicStudyItem } from './service'

const createSentence = (name: string): TopicStudyItem => ({
  type: 'sentence',
  data: { id: 1, name },
})

test.each([
  ["It's chilly and rainy.", 0, "It's [chilly] and rainy."],
  ["It's chilly and rainy.", 0.99, "It's chilly [and] rainy."],
  ['Sand and water.', 0.99, 'Sand [and] water.'],
  ["I'm ok.", 0.99, "I'm [ok]"],
  ["It's well-known.", 0.99, "It's [well-known]"],
  ["It's well\u2011known.", 0.99, "It's [well-known]"], // a no-break hyphen, as in many generated texts
  ['– 25 –', 0.5, '– [25] –'],
  ['Sit\ndown.', 0.5, '[sit] down.'],
  ['', 0.5, '[]'],
])('leaves out one word of "%s" for the random number %f', (text, randomValue, expectedCloze) => {
  vi.spyOn(Math, 'random').mockReturnValue(randomValue)
  const { textBefore, expected, textAfter } = createCloze(createSentence(text))
  expect([textBefore, `[${expected}]`, textAfter].filter(Boolean).join(' ')).toBe(expectedCloze)
})

test.each([
  ['café', 'Cafe!'],
  ['well-known', 'well known'],
  ['don’t', 'dont'],
])('accepts the answer for "%s": "%s"', (expected, answer) => {
  expect(isCorrectAnswer(answer, { textBefore: '', textAfter: '', expected })).toBe(true)
})

test('ignores case and punctuation in answers, and leaves out the whole text of a vocabulary item', () => {
  const cloze = createCloze({ type: 'vocabulary', data: { id: 1, word: 'thank you' } })
  expect(cloze).toEqual({ textBefore: '', textAfter: '', expected: 'thank you' })
  expect([' Thank You! ', 'thank'].map((answer) => isCorrectAnswer(answer, cloze))).toEqual([
    true,
    false,
  ])
})

test.each<TopicStudyItem>([
  {
    type: 'vocabulary',
    data: { id: 1, meanings: [{ meaning: 'trà' }], audios: [{ url: '/tea.mp3' }] },
  },
  {
    type: 'sentence',
    data: {
      id: 1,
      translate_vn: 'trà',
      translations: { name: '茶' },
      audios: [{ full_url: '/tea.mp3', url: 'tea.mp3' }],
    },
  },
])('gives the recording of a $type item, and its Vietnamese meaning as a hint', (item) => {
  expect(getItemContent(item)).toMatchObject({
    hint: { text: 'trà', lang: 'vi' },
    audioUrl: '/tea.mp3',
  })
})

test('reduces audio addresses to their path below the storage folder', () => {
  expect(getStoragePath('http://localhost:8000/storage/a/storage/b.mp3')).toBe('a/storage/b.mp3')
  expect(getStoragePath('https://example.com/b.mp3')).toBe('https://example.com/b.mp3')
})
