/*
 * Covers how answers are normalized and matched, how sentences are masked, and where their meaning
 * and accepted variants come from.
 */
import { expect, test } from 'vitest'
import type { ListeningSubtitle } from './service'
import {
  findMatchingText,
  getAcceptedSentences,
  maskSentenceText,
  normalizeAnswer,
  sentenceMeaning,
} from './texts'

// Symbols are stripped only at the ends unless they are listed as punctuation. So the dash in "A –
// B" stays, and “Tea,” loses its opening quote but keeps the closing one, which has become a
// straight quote inside the text.
test.each([
  ['Don’t stop!', "don't stop"],
  ['Well-known fact.', 'wellknown fact'],
  ['Well\u2011known fact.', 'wellknown fact'], // nobody can type a no-break hyphen
  ['Mr. Smith', 'mr smith'],
  ['Café', 'cafe'],
  ['(Yes)', 'yes'],
  ['♪ Happy\u200b birth\u00adday ♪', 'happy birthday'],
  ['A – B', 'a – b'],
  ['It’s 5 o’clock…', "it's 5 o'clock"],
  ['  “Tea,”\n please? ', 'tea" please'],
  ['?!…', ''],
])('normalizes %j to %j', (text, form) => {
  expect(normalizeAnswer(text)).toBe(form)
})

test('returns the first accepted text that matches, and nothing for an answer without words', () => {
  const accepted = ['...', null, 'I am hungry', "I'm hungry"]
  expect(findMatchingText('i’m hungry!', accepted)).toBe("I'm hungry")
  expect(findMatchingText("I'm angry", accepted)).toBeUndefined()
  expect(findMatchingText('...', accepted)).toBeUndefined()
})

test("masks a sentence, and returns its meaning in the learner's language or in Vietnamese", () => {
  // The empty `text_en` makes `text` count, and a list in `translations` holds no translation, so
  // the meaning falls back to `text_vi`.
  const sentence: ListeningSubtitle = {
    id: 1,
    order: 1,
    start_time: 0,
    end_time: 1,
    text_en: '',
    text: 'I’m fine,\nthanks.',
    text_vi: 'Tôi khỏe, cảm ơn.',
    translations: [{ en: 'I am fine, thanks.' }],
  }
  expect(maskSentenceText(sentence)).toBe('___ _____\n_______')
  expect(sentenceMeaning(sentence)).toEqual({ text: 'Tôi khỏe, cảm ơn.', lang: 'vi' })
  expect(sentenceMeaning({ ...sentence, translations: { text: '我很好' } })).toEqual({
    text: '我很好',
  })
})

test('reads the accepted sentences from a list or from JSON text', () => {
  const translations = [{ en: 'I am fine.' }]
  for (const field of [translations, JSON.stringify(translations)]) {
    expect(getAcceptedSentences({ translations: field } as ListeningSubtitle)).toEqual(translations)
  }
})
