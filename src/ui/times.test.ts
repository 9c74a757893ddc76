import { expect, test, vi } from 'vitest'
import { timeFormat } from './times'

test('a time is written, and a missing or unreadable one has a word of its own', () => {
  const year = timeFormat((date) => String(date.getUTCFullYear()), 'none')
  const times = [null, undefined, '', 'soon', '2026-03-09T08:05:00Z']
  expect(times.map(year)).toEqual(['none', 'none', 'none', 'none', '2026'])
})

test('a day alone is that day, also west of Greenwich', () => {
  vi.stubEnv('TZ', 'America/New_York')
  const day = timeFormat((date) => date.toLocaleDateString('vi-VN'), '')
  expect(['2026-12-24', '2026-12-24T02:00:00Z'].map(day)).toEqual(['24/12/2026', '23/12/2026'])
  vi.unstubAllEnvs()
})
