import { fireEvent, screen } from '@testing-library/react'
import type { UserEvent } from '@testing-library/user-event'
import { beforeEach, expect, test, vi } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import { cleanWordText, normalizeForMatch, typistLevel } from './rules'
import TypeInfinityGame from './TypeInfinityGame'
import type { TypeInfinityStats } from './types'

let server: ReturnType<typeof connectLocalServer>
let user: UserEvent

const batch = (...texts: string[]) =>
  texts.map((text, i) => ({ id: i + 1, text, type: 'vocabulary', points: 10 }))

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  server = connectLocalServer()
  await signInAs('learner')
  user = renderAt('/minigames/type-infinity', <TypeInfinityGame />)
})

async function start(words: object[]) {
  const data = { game_id: 5, words_batch: words, current_word_index: 0, score: 0 }
  server.answer('/mini-games/typeinfinity/start', 200, {
    success: true,
    data: { ...data, words_completed: 0 },
  })
  await user.click(await screen.findByRole('button', { name: 'Bắt đầu chơi' }))
  return screen.findByRole('textbox')
}
const word = () => screen.getByRole('status').textContent
const ends = () => server.requests.filter(({ path }) => path === '/mini-games/5/end')

test('a right text needs no Enter, a wrong one ends the game once and is reported', async () => {
  const input = await start(batch('Hello!', 'Bye', 'a', 'b', 'c', 'd', 'e', 'f', 'g'))
  await user.type(input, 'hello!{Enter}')
  expect(word()).toBe('Bye')
  expect(input).toHaveValue('')
  await user.type(input, 'Bay{Enter}{Enter}')
  expect(await screen.findByText('Sai từ - mất chuỗi!')).toBeVisible()
  expect(screen.getByText('50.0%')).toBeVisible()
  expect(ends()).toHaveLength(1)
  const body = ends()[0]!.body as { final_completed_words: { points: number }[] }
  expect(body).toMatchObject({ reason: 'incorrect_word' })
  expect(body.final_completed_words.map(({ points }) => points)).toEqual([10, 0])
})

test('while words are awaited nothing typed counts, and stopping drops the late ones', async () => {
  const input = await start(batch('Hi', 'Bye'))
  const more = server.hold('/mini-games/fetch-words-batch')
  await user.type(input, 'hi')
  await user.type(input, 'bye{Enter}')
  expect(ends()).toHaveLength(0)
  fireEvent.click(screen.getByRole('button', { name: 'Quay lại' }))
  expect(await screen.findByText('Trò chơi kết thúc chủ động')).toBeVisible()
  await more()
  expect(screen.queryByRole('textbox')).toBeNull()
  expect(ends()).toHaveLength(1)
})

test('words that could not be fetched are not called completed', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const input = await start(batch('Hi'))
  server.answer('/mini-games/fetch-words-batch', 500)
  await user.type(input, 'hi')
  expect(await screen.findByText('Trò chơi kết thúc')).toBeVisible()
  expect(ends()[0]!.body).toMatchObject({ reason: 'no_more_words' })
})

test('texts are compared without capitals, marks and the way accents are composed', () => {
  const composed = 'Đà Nẵng'
  const separate = composed.normalize('NFD')
  expect(cleanWordText(` ${separate}  isn’t “far”; is it? `)).toBe('Đà Nẵng isnt far is it?')
  expect(normalizeForMatch(separate)).toBe(normalizeForMatch('đà nẵng!'))
  expect(normalizeForMatch('an apple')).not.toBe(normalizeForMatch('anapple'))
})

test.each([
  [100, 60, 'master'],
  [94, 100, 'expert'],
  [100, 19, 'beginner'],
])('accuracy %i with %i words a minute makes a typist "%s"', (accuracy, words, level) => {
  const stats = { accuracy_percentage: accuracy, total_words: words, duration_seconds: 60 }
  expect(typistLevel(stats as TypeInfinityStats)).toBe(level)
})
