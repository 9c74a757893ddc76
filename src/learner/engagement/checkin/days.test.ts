/*
 * Checks the date and streak calculations behind the check-in calendar, mainly at their limits.
 */
import { expect, test, vi } from 'vitest'
import { getCheckinDays, getNextMilestone, countStreak, getWeekDays } from './days'

// The rows lie on both sides of each limit: 14 is still its own milestone, while 15 leads to 21.
test.each([
  [0, 3, 15],
  [2, 3, 15],
  [3, 7, 30],
  [6, 7, 30],
  [7, 14, 50],
  [14, 14, 50],
  [15, 21, 50],
  [21, 21, 50],
])('returns for a streak of %i days the milestone of %i days with %i XP', (streak, days, xp) => {
  expect(getNextMilestone(streak)).toEqual({ days, xp })
})

test('ends a week on Sunday', () => {
  // Months count from 0, so this is February 1, and its week starts in January.
  const sunday = new Date(2026, 1, 1)
  expect(getWeekDays(sunday).map((date) => date.getDate())).toEqual([26, 27, 28, 29, 30, 31, 1])
})

test('counts streaks from both formats of calendar entries, and skips invalid dates', () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {})
  const days = getCheckinDays([
    '2026-03-10',
    { date: '2026-03-11', has_checkin: true },
    { date: '2026-03-09', has_checkin: false },
    'soon',
    '2026-03-12',
  ])
  // Only "soon" is logged. The entry with a false flag is valid and simply doesn't count, so March
  // 9 has no streak and March 12 has one of 3.
  expect(logged).toHaveBeenCalledOnce()
  expect([9, 11, 12, 13].map((day) => countStreak(days, new Date(2026, 2, day)))).toEqual([
    0, 2, 3, 0,
  ])
})
