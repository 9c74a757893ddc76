import { expect, test, vi } from 'vitest'
import { checkedDays, monthsOf, nextMilestone, runLength, weekOf } from './days'

test.each([
  [0, 3, 15],
  [2, 3, 15],
  [3, 7, 30],
  [6, 7, 30],
  [7, 14, 50],
  [14, 14, 50],
  [15, 21, 50],
  [21, 21, 50],
])('a streak of %i days leads to %i days and %i XP', (streak, days, xp) => {
  expect(nextMilestone(streak)).toEqual({ days, xp })
})

test('a Sunday ends its week, and a week that began last month asks for both', () => {
  const sunday = new Date(2026, 1, 1)
  expect(weekOf(sunday).map((date) => date.getDate())).toEqual([26, 27, 28, 29, 30, 31, 1])
  expect(monthsOf(sunday).map((date) => date.getMonth())).toEqual([0, 1])
  expect(monthsOf(new Date(2026, 1, 2))).toHaveLength(1)
})

test('runs count backwards over entries of both kinds, without those that are no day', () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const days = checkedDays([
    '2026-03-10',
    { date: '2026-03-11', has_checkin: true },
    { date: '2026-03-09', has_checkin: false },
    'soon',
    '2026-03-12',
  ])
  expect(logged).toHaveBeenCalledOnce()
  expect([9, 11, 12, 13].map((day) => runLength(days, new Date(2026, 2, day)))).toEqual([
    0, 2, 3, 0,
  ])
})
