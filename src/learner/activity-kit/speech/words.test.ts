import { expect, test } from 'vitest'
import { addCorrectWords, splitAnswers, isAnswerComplete, splitSpokenWords } from './words'

test.each([
  ['Hello, world!', 'hello world'],
  ['Don’t “shout” — please…', "don't shout please"],
  ["Say 'yes' to the students' club", 'say yes to the students club'],
  ['one - two', 'one two'],
  ['24/7 in Đà Nẵng', '247 in da nang'],
  ['Our oﬃce has ﬁve ﬂoors™', 'our office has five floors'], // ligatures from a PDF file
  ['Add ½ cup', 'add 12 cup'], // speech recognition writes "1/2"
  ['[Laughs]\u00a0♪ Happy birthday♪\r\nGood job!👍', 'laughs happy birthday good job'],
])('splits %j into the spoken words %j', (text, words) => {
  expect(splitSpokenWords(text).join(' ')).toBe(words)
})

test.each([
  ['Hello, world!', [], ['hello world'], true],
  ['Hello, world!', [], ['hello'], false],
  ['Hello, world!', [], ['hello', 'the world'], true],
  ['How are you?', ['Yes; Yes, I do'], ['yes'], true],
  ['Yes — I do.', [], ['yes I do'], true],
  ['A well-known, up-to-date book', [], ['a well known up to date book'], true],
  ['...', [';'], ['anything'], false],
])(
  'checks if the answer %j or %j is complete after the recordings %j: %s',
  (text, responses, takes, expected) => {
    const answers = splitAnswers(text, responses)
    const correct = takes.reduce<string[]>(
      (words, take) => addCorrectWords(words, answers, splitSpokenWords(take)),
      [],
    )
    expect(isAnswerComplete(answers, correct)).toBe(expected)
  },
)
