/*
 * Checks the admin formatters with fixed inputs, including missing and invalid values that must
 * give the fallback texts.
 */
import { expect, test } from 'vitest'
import { formatDate, formatDateTime, formatFileSize, formatMoney } from './formats'

test('formats file sizes, amounts of money and times for the admin console', () => {
  // 5e15 bytes would give unit index 5, which is capped at 4, hence thousands of TB.
  expect([null, 1, 1023, 1024, 1536, 1_048_576, 5e15].map(formatFileSize)).toEqual([
    '0 Bytes',
    '1 Bytes',
    '1023 Bytes',
    '1 KB',
    '1.5 KB',
    '1 MB',
    '4547.47 TB',
  ])
  // `Intl` separates the currency with a no-break space, so whitespace is normalised before
  // comparing.
  expect([1234.5, '0.0001', null].map(formatMoney).map((text) => text.replace(/\s/g, ' '))).toEqual(
    ['1.234,50 US$', '0,00 US$', '0,00 US$'],
  )
  expect(formatDateTime('2026-03-09T08:05:00')).toMatch(/08:05.*09\/03\/2026/)
  expect([null, '', '0000-00-00 00:00:00'].map(formatDateTime)).toEqual(['N/A', 'N/A', 'N/A'])
})

test('formats a time in the user’s own time zone, with a 12-hour clock', () => {
  // Built from local parts (month 11 is December), so the expected texts hold in any time zone.
  const time = new Date(2026, 11, 4, 14, 5, 9).toISOString()
  expect(formatDate(time)).toBe('04/12/26')
  expect(formatDate(time, 'datefullyear')).toBe('04/12/2026')
  expect(formatDate(time, 'fulldate')).toBe('04/12/2026 02:05:09')
  // At midnight, 0 % 12 is 0, which becomes 12.
  expect(formatDate(new Date(2026, 0, 1).toISOString(), 'fulldate')).toBe('01/01/2026 12:00:00')
  expect(formatDate('')).toBe('')
})
