import { act, fireEvent, screen, within } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { renderAt } from '@/testing/render'
import { i18n } from '@/i18n'
import { newGame, placeLetter, shufflePool, takeBack } from './rules'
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

const pass = (milliseconds: number) =>
  act(() => {
    vi.advanceTimersByTime(milliseconds)
  })
const figure = (label: string) => screen.getByText(label).closest('p')!.firstChild!.textContent
const restart = () => fireEvent.click(screen.getAllByRole('button', { name: 'Chơi lại' })[0]!)

function currentWord() {
  const meanings = i18n.t('minigames:games.wordPuzzle.meanings', { returnObjects: true })
  const shown = screen.getByRole('heading', { level: 2 }).textContent
  const [key] = Object.entries(meanings).find(([, meaning]) => meaning === shown)!
  return key.replace('Meaning', '').toUpperCase()
}

/** Places letters from the pool, which stands behind the answer's row. */
function spell(word: string) {
  for (const letter of word) {
    const pool = screen.getByText('Chọn chữ cái:').parentElement!
    fireEvent.click(within(pool).getAllByRole('button', { name: letter })[0]!)
  }
}
const wrongly = (word: string) => word.slice(1) + word[0]

test('fifteen words make a run; time, level and streak count', () => {
  pass(20_000)
  spell(currentWord())
  pass(499)
  expect(figure('Điểm')).toBe('0')
  pass(1)
  // 100, two for each of 50 seconds, and 20 for the level
  expect(figure('Điểm')).toBe('220')
  pass(2000)
  const seconds = [figure('Thời gian')]
  for (let solved = 2; solved <= 15; solved++) {
    spell(currentWord())
    pass(2500)
    if (solved < 15) seconds.push(figure('Thời gian'))
  }
  expect(seconds).toEqual(
    [70, 70, 80, 80, 80, 90, 90, 90, 100, 100, 100, 110, 110, 110].map((left) => `${left}s`),
  )
  expect(screen.getByText('Bạn đã hoàn thành tất cả các từ!')).toBeVisible()
  expect(figure('Chuỗi dài nhất')).toBe('15')
  expect(tones.playCompleteSound).toHaveBeenCalledTimes(1)
})

test('a wrong word may be tried again, with half a minute at least', () => {
  pass(65_000)
  const word = currentWord()
  spell(wrongly(word))
  pass(500)
  expect(screen.getByRole('status')).toHaveTextContent('Chưa đúng!')
  pass(1500)
  expect(currentWord()).toBe(word)
  expect(figure('Thời gian')).toBe('30s')
})

test('when the time is up, only a restart goes on, and nothing of the old run follows it', () => {
  pass(100_000)
  expect(tones.playWrongSound).toHaveBeenCalledTimes(1)
  expect(screen.getByRole('status')).toHaveTextContent('Hết giờ!')
  expect(screen.getByRole('button', { name: 'Xáo trộn' })).toBeDisabled()
  restart()
  spell(currentWord())
  pass(500)
  restart()
  const word = currentWord()
  pass(3000)
  expect(currentWord()).toBe(word)
  expect(figure('Điểm')).toBe('0')
  expect(figure('Thời gian')).toBe('67s')
})

test('a letter goes back to where it came from', () => {
  const game = { ...newGame(), pool: ['A', 'B', 'C'] }
  const placed = placeLetter(placeLetter(game, 2), 0)
  expect(placed.pool).toEqual(['B'])
  expect(takeBack(placed, 0).pool).toEqual(['B', 'C'])
  expect(takeBack(placed, 1).pool).toEqual(['A', 'B'])
  expect(shufflePool(game).pool.toSorted()).toEqual(game.pool)
})
