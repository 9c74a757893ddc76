/*
 * Checks which state an item gets from its due date and its tick, with the current time fixed.
 */
import { expect, test } from 'vitest'
import { getItemState } from './itemState'

/**
 * Months count from zero, so this is 5 January, 15:00 local time: 14:00 is overdue, 16:00 isn't.
 */
const now = new Date(2026, 0, 5, 15)

test.each([
  ['2026-01-05', false, 'today'],
  ['2026-01-05T00:00:00Z', false, 'today'],
  ['2026-01-05T00:00:00.000000Z', false, 'today'],
  ['2026-01-05 00:00:00', false, 'today'],
  ['2026-01-04', false, 'overdue'],
  ['2026-01-06T00:00:00Z', false, 'plain'],
  ['2026-01-05T14:00:00', false, 'overdue'],
  ['2026-01-05T16:00:00', false, 'today'],
  ['2026-01-04', true, 'done'],
  [null, false, 'plain'],
])(
  'treats an item due on %s (checked: %s) as %s on the afternoon of 5 January',
  (date, is_checked, state) => {
    expect(getItemState({ date, is_checked }, now)).toBe(state)
  },
)
