import { act, fireEvent, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { renderAt } from '@/testing/render'
import { listSounds } from '@/testing/sound'
import MemoryCardGame from './MemoryCardGame'

const tones = vi.hoisted(() => ({
  playFlipSound: vi.fn(),
  playMatchSound: vi.fn(),
  playWrongSound: vi.fn(),
  playCompleteSound: vi.fn(),
}))
vi.mock('@/learner/activity-kit/audio/sounds', () => tones)

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

const pass = (milliseconds: number) =>
  act(() => {
    vi.advanceTimersByTime(milliseconds)
  })
const cards = () => screen.getAllByRole('listitem').map((item) => item.querySelector('button')!)
const press = (button: HTMLElement) => fireEvent.click(button)
const figure = (label: string) => screen.getByText(label).closest('p')!.textContent

const pairs = [
  ['apple, táo', '🍎'],
  ['book, sách', '📚'],
  ['cat, mèo', '🐱'],
  ['dog, chó', '🐶'],
  ['house, nhà', '🏠'],
  ['car, xe hơi', '🚗'],
]

/** Turns cards in pairs to learn where each lies. */
function lookAround() {
  const places = new Map<string, number>()
  for (let i = 0; i < 12; i += 2) {
    press(cards()[i]!)
    press(cards()[i + 1]!)
    for (const place of [i, i + 1]) places.set(cards()[place]!.getAttribute('aria-label')!, place)
    pass(1500)
  }
  return pairs.map((pair) => pair.map((name) => places.get(name)!))
}

test('a game is played to its end, with a word spoken for each pair', () => {
  const { players } = listSounds()
  renderAt('/minigames/memory-card', <MemoryCardGame />)
  pass(5000)
  expect(screen.getByText('00:00')).toBeVisible()

  const places = lookAround()
  expect(figure('Lượt')).toMatch(/^6/)
  for (const [word, image] of places) {
    if (!cards()[word!]!.getAttribute('aria-label')!.startsWith('Memory')) continue
    press(cards()[word!]!)
    press(cards()[image!]!)
    press(
      cards().find((card) => card.getAttribute('aria-label')!.startsWith('Memory')) ?? cards()[0]!,
    )
    pass(1000)
  }
  expect(players.map(({ src }) => src).toSorted()).toEqual(
    ['apple', 'book', 'car', 'cat', 'dog', 'house'].map((word) => `/audio/${word}.mp3`),
  )
  expect(tones.playCompleteSound).not.toHaveBeenCalled()
  pass(500)
  expect(tones.playCompleteSound).toHaveBeenCalledTimes(1)
  expect(screen.getByRole('dialog')).toHaveTextContent('Điểm số: 600')

  fireEvent.click(screen.getByRole('button', { name: 'Chơi lại' }))
  expect(figure('Điểm số')).toMatch(/^0/)
})

test('nothing of an old run happens after a restart', () => {
  const { players } = listSounds()
  renderAt('/minigames/memory-card', <MemoryCardGame />)
  const [[word, image]] = lookAround() as [[number, number]]
  vi.clearAllMocks()
  const heard = players.length
  if (cards()[word]!.getAttribute('aria-label')!.startsWith('Memory')) {
    press(cards()[word]!)
    press(cards()[image]!)
  }
  pass(500)
  fireEvent.click(screen.getByRole('button', { name: 'Chơi lại' }))
  pass(5000)
  expect(players.length).toBe(heard)
  expect(tones.playMatchSound).not.toHaveBeenCalled()
  expect(figure('Điểm số')).toMatch(/^0/)
  expect(cards().every((card) => card.getAttribute('aria-label')!.startsWith('Memory'))).toBe(true)
})
