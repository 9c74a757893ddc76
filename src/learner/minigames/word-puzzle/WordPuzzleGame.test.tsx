import { act, fireEvent, screen, within } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { renderAt } from '@/testing/render'
import { i18n } from '@/i18n'
import { createGame, placeLetter, shufflePool, returnLetter } from './rules'
import WordPuzzleGame from './WordPuzzleGame'

const tones = vi.hoisted(() => ({
  playClickSound: vi.fn(),
  playFlipSound: vi.fn(),
  playMatchSound: vi.fn(),
  playWrongSound: vi.fn(),
  playCompleteSound: vi.fn(),
}))
vi.mock('@/learner/activity-kit/audio/sounds', () => tones)

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers()
  renderAt('/minigames/word-puzzle', <WordPuzzleGame />)
  return () => vi.useRealTimers()
})

const advanceTime = (milliseconds: number) =>
  act(() => {
    vi.advanceTimersByTime(milliseconds)
  })
const getStat = (label: string) => screen.getByText(label).closest('p')!.firstChild!.textContent
const restartGame = () => fireEvent.click(screen.getAllByRole('button', { name: 'Chơi lại' })[0]!)

function currentWord() {
  const meanings = i18n.t('minigames:games.wordPuzzle.meanings', { returnObjects: true })
  const shownMeaning = screen.getByRole('heading', { level: 2 }).textContent
  const [key] = Object.entries(meanings).find(([, meaning]) => meaning === shownMeaning)!
  return key.replace('Meaning', '').toUpperCase()
}

function placeLetters(word: string) {
  for (const letter of word) {
    const pool = screen.getByText('Chọn chữ cái:').parentElement!
    const button = within(pool).getAllByRole('button', { name: letter })[0]!
    fireEvent.click(button, { detail: 2 }) // browsers report fast taps beside each other as a double click
  }
}
const misspell = (word: string) => word.slice(1) + word[0]

test('completes the game after fifteen words, and scores time, hints, level and streak', () => {
  advanceTime(20_000)
  fireEvent.click(screen.getByRole('button', { name: 'Gợi ý (3)' }))
  const words = new Set([currentWord()])
  placeLetters(currentWord())
  advanceTime(499)
  expect(getStat('Điểm')).toBe('0')
  advanceTime(1)
  // 100 points, 2 for each of the 50 seconds left, and 20 for the level, minus 10 for the hint.
  expect(getStat('Điểm')).toBe('210')
  advanceTime(2000)
  expect(screen.getByRole('button', { name: 'Gợi ý (2)' })).toBeEnabled()
  const seconds = [getStat('Thời gian')]
  for (let solved = 2; solved <= 15; solved++) {
    words.add(currentWord())
    placeLetters(currentWord())
    advanceTime(2500)
    if (solved < 15) seconds.push(getStat('Thời gian'))
  }
  expect(seconds).toEqual(
    [70, 70, 80, 80, 80, 90, 90, 90, 100, 100, 100, 110, 110, 110].map((left) => `${left}s`),
  )
  expect(words.size).toBe(15)
  expect(screen.getByText('Bạn đã hoàn thành tất cả các từ!')).toBeVisible()
  expect(getStat('Chuỗi dài nhất')).toBe('15')
  expect(tones.playCompleteSound).toHaveBeenCalledTimes(1)
})

test('repeats a word after a wrong answer, and raises the remaining time to 30 seconds if it is lower', () => {
  advanceTime(65_000)
  const word = currentWord()
  placeLetters(misspell(word))
  advanceTime(500)
  expect(screen.getByRole('status')).toHaveTextContent('Chưa đúng!')
  advanceTime(1500)
  expect(currentWord()).toBe(word)
  expect(getStat('Thời gian')).toBe('30s')
  placeLetters(word)
  advanceTime(500)
  expect(screen.getByRole('status')).toHaveTextContent(word)
})

test('shuffles the letters, takes back the pressed one, and explains the word once', () => {
  const word = currentWord()
  const orders = Array.from({ length: 10 }, () => {
    fireEvent.click(screen.getByRole('button', { name: 'Xáo trộn' }))
    return screen.getByText('Chọn chữ cái:').parentElement!.textContent
  })
  expect(new Set(orders).size).toBeGreaterThan(1)

  placeLetters(word.slice(0, 2))
  const answer = within(screen.getByText('Câu trả lời của bạn:').parentElement!)
  const [first] = answer.getAllByRole('button')
  for (const detail of [1, 2]) fireEvent.click(first!, { detail }) // a double click takes back a single letter
  expect(first).toHaveTextContent(word[1]!)

  fireEvent.click(screen.getByRole('button', { name: 'Gợi ý (3)' }))
  expect(screen.getByRole('button', { name: 'Gợi ý (2)' })).toBeDisabled()
  expect(screen.getByText(/^Gợi ý: /)).toBeVisible()
})

test('stops the game when the time is up, and cancels delayed actions on restart', () => {
  advanceTime(100_000)
  expect(tones.playWrongSound).toHaveBeenCalledTimes(1)
  expect(screen.getByRole('status')).toHaveTextContent('Hết giờ!')
  expect(screen.getByRole('button', { name: 'Xáo trộn' })).toBeDisabled()
  restartGame()
  placeLetters(currentWord())
  advanceTime(500)
  restartGame()
  const word = currentWord()
  advanceTime(3000)
  expect(currentWord()).toBe(word)
  expect(getStat('Điểm')).toBe('0')
  expect(getStat('Thời gian')).toBe('67s')
})

test('leaves a gap for each placed letter, so that the other letters don’t move under a finger', () => {
  const getPool = () => [...screen.getByText('Chọn chữ cái:').nextElementSibling!.children]
  const [first, ...others] = getPool()
  fireEvent.click(first!)
  expect(getPool().slice(1)).toEqual(others)

  const game = { ...createGame(), pool: Array.from('ABCDEFGH') }
  const shuffled = shufflePool(placeLetter(placeLetter(game, 2), 0))
  expect([shuffled.pool[0], shuffled.pool[2]]).toEqual(['A', 'C'])
  expect(shuffled.pool.toSorted()).toEqual(game.pool)
  expect(returnLetter(shuffled, 0).answer).toEqual([0])
})
