import { act, fireEvent, screen, within } from '@testing-library/react'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import * as sounds from '@/learner/activity-kit/audio/sounds'
import { renderAt } from '@/testing/render'
import { pairsOf } from './pairs'
import WordMatchingGame from './WordMatchingGame'

beforeEach(() => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  renderAt('/minigames/word-matching', <WordMatchingGame />)
})

const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds))
const column = (name: string) => within(screen.getByRole('heading', { name }).closest('section')!)
const press = (side: 'english' | 'vietnamese', word: string) => {
  const heading = side === 'english' ? 'Từ tiếng Anh' : 'Từ tiếng Việt'
  fireEvent.click(column(heading).getByRole('button', { name: word }))
}
const figure = (label: string) => screen.getByText(label).previousElementSibling!
const matchAll = (level: number) => {
  for (const { english, vietnamese } of pairsOf(level)) {
    press('vietnamese', vietnamese)
    press('english', english)
  }
}

test('a level is won once, with its bonus, and the next one begins with full lives', async () => {
  await pass(5000)
  press('english', 'Apple')
  press('vietnamese', 'Sách')
  expect(screen.getByText('Ghép sai!')).toBeVisible()
  expect(figure('Mạng')).toContainHTML('2/3')
  press('english', 'Apple')
  press('vietnamese', 'Táo')
  expect(screen.getByText('Ghép đúng! +81 điểm')).toBeVisible()
  for (const { english, vietnamese } of pairsOf(1).slice(1)) {
    press('english', english)
    press('vietnamese', vietnamese)
  }
  // The clock stands from the last match on: a finished level can't be lost.
  await pass(1000)
  expect(screen.getByText(`Hoàn thành cấp độ 1! Thưởng: +${100 + 5 * 115} điểm`)).toBeVisible()
  await pass(3000)
  expect(figure('Mạng')).toContainHTML('3/3')
  expect(figure('Thời gian')).toHaveTextContent('2:30')
  matchAll(2)
  await pass(4000)
  matchAll(3)
  await pass(1000)
  expect(screen.getByRole('heading', { name: 'Chúc mừng!' })).toBeVisible()
  expect(screen.getByText('Số cặp đúng').previousElementSibling).toHaveTextContent('18')
})

test('nothing of an old run reaches the next one, and the last life ends the run', async () => {
  const wrong = vi.spyOn(sounds, 'playWrongSound')
  const lose = () => {
    for (let i = 0; i < 3; i++) {
      press('english', 'Apple')
      press('vietnamese', 'Mèo')
    }
  }
  lose()
  fireEvent.click(screen.getByRole('button', { name: 'Chơi lại' }))
  await pass(3000)
  expect(figure('Mạng')).toContainHTML('3/3')
  expect(figure('Thời gian')).toHaveTextContent('1:57')
  wrong.mockClear()
  lose()
  matchAll(1)
  await pass(1000)
  expect(screen.getByRole('heading', { name: 'Kết thúc trò chơi' })).toBeVisible()
  expect(wrong).toHaveBeenCalledTimes(4)
  await pass(5000)
  expect(screen.queryByText(/Hoàn thành cấp độ/)).toBeNull()
})
