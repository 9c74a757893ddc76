import { act, fireEvent, screen } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { currentAddress, renderAt } from '@/testing/render'
import { stubSounds } from '@/testing/sound'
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

const advanceTime = (milliseconds: number) =>
  act(() => {
    vi.advanceTimersByTime(milliseconds)
  })
const getCards = () => screen.getAllByRole('listitem').map((item) => item.querySelector('button')!)
const click = (button: HTMLElement) => fireEvent.click(button)
const getStat = (label: string) => screen.getByText(label).closest('p')!.textContent

const pairs = [
  ['apple, táo', '🍎'],
  ['book, sách', '📚'],
  ['cat, mèo', '🐱'],
  ['dog, chó', '🐶'],
  ['house, nhà', '🏠'],
  ['car, xe hơi', '🚗'],
]

/** Turns every card once and returns the positions of each pair. */
function turnAllCards() {
  const positions = new Map<string, number>()
  for (let i = 0; i < 12; i += 2) {
    click(getCards()[i]!)
    click(getCards()[i + 1]!)
    for (const position of [i, i + 1])
      positions.set(getCards()[position]!.getAttribute('aria-label')!, position)
    advanceTime(1500)
  }
  return pairs.map((pair) => pair.map((name) => positions.get(name)!))
}

test('plays the word of each pair and shows the result after the last pair', () => {
  const { players } = stubSounds()
  renderAt('/minigames/memory-card', <MemoryCardGame />)
  advanceTime(5000)
  expect(screen.getByText('00:00')).toBeVisible()
  click(getCards()[0]!)
  click(getCards()[0]!)
  expect(getStat('Lượt')).toMatch(/^0/)

  const positions = turnAllCards()
  expect(getStat('Lượt')).toMatch(/^6/)
  for (const [word, image] of positions) {
    if (!getCards()[word!]!.getAttribute('aria-label')!.startsWith('Memory')) continue
    click(getCards()[word!]!)
    click(getCards()[image!]!)
    click(
      getCards().find((card) => card.getAttribute('aria-label')!.startsWith('Memory')) ??
        getCards()[0]!,
    )
    advanceTime(1000)
  }
  expect(players.map(({ src }) => src).toSorted()).toEqual(
    ['apple', 'book', 'car', 'cat', 'dog', 'house'].map((word) => `/audio/${word}.mp3`),
  )
  click(screen.getByRole('button', { name: 'Phát: apple' }))
  expect(players.at(-1)!.src).toBe('/audio/apple.mp3')
  expect(players).toHaveLength(7)
  expect(tones.playCompleteSound).not.toHaveBeenCalled()
  advanceTime(500)
  expect(tones.playCompleteSound).toHaveBeenCalledTimes(1)
  const dialog = screen.getByRole('dialog')
  const result = dialog.textContent
  advanceTime(5000)
  expect(dialog.textContent).toBe(result)
  const moves = Number.parseInt(getStat('Lượt'), 10)
  const time = screen.getByText(/^\d\d:\d\d$/).textContent
  expect(dialog).toHaveTextContent(`hoàn thành game trong ${moves} lượt và ${time}!`)
  expect(dialog).toHaveTextContent('Điểm số: 600')
  click(screen.getByRole('button', { name: 'Trang chủ' }))
  expect(currentAddress()).toBe('/courses')

  fireEvent.click(screen.getByRole('button', { name: 'Chơi lại' }))
  expect(getStat('Điểm số')).toMatch(/^0/)
})

test('cancels the delayed actions and sounds of the old game on restart', () => {
  const { players } = stubSounds()
  renderAt('/minigames/memory-card', <MemoryCardGame />)
  const [[word, image]] = turnAllCards() as [[number, number]]
  vi.clearAllMocks()
  const playedCount = players.length
  if (getCards()[word]!.getAttribute('aria-label')!.startsWith('Memory')) {
    click(getCards()[word]!)
    click(getCards()[image]!)
  }
  advanceTime(500)
  fireEvent.click(screen.getByRole('button', { name: 'Chơi lại' }))
  advanceTime(5000)
  expect(players.length).toBe(playedCount)
  expect(tones.playMatchSound).not.toHaveBeenCalled()
  expect(getStat('Điểm số')).toMatch(/^0/)
  expect(getCards().every((card) => card.getAttribute('aria-label')!.startsWith('Memory'))).toBe(
    true,
  )
})
