import { expect, test } from 'vitest'
import { connectLocalServer } from '@/testing/localServer'
import { lastThirtyDays } from './ActivityFilters'
import { toCsv } from './csv'
import { formatDuration, formatPercent, ratio } from './figures'
import { fetchActivityStatistics, fetchSystemStatistics } from './service'

test('quotes the dates in the exported CSV', () => {
  const activity = {
    labels: ['2026-03-09', 'week "11"'],
    active_users: [3, 4],
    new_users: [1, 0],
    lesson_completions: [0, 2],
    exam_attempts: [5],
  }
  expect(toCsv(activity)).toBe(
    'date,active_users,new_users,lesson_completions,exam_attempts\n' +
      '"2026-03-09",3,1,0,5\n' +
      '"week ""11""",4,0,2,\n',
  )
})

test('replaces missing numbers by 0 and missing series by empty lists', async () => {
  const server = connectLocalServer()
  server.replaceResponse('/admin/statistics/system', 200, { total_users: '12', active_today: null })
  expect(await fetchSystemStatistics()).toMatchObject({
    total_users: 12,
    active_today: 0,
    active_this_week: 0,
  })
  server.replaceResponse('/admin/statistics/activity', 200, { labels: ['1/3'], new_users: null })
  expect(await fetchActivityStatistics(lastThirtyDays())).toMatchObject({
    labels: ['1/3'],
    active_users: [],
    new_users: [],
  })
  server.replaceResponse('/admin/statistics/system', 200, { data: null })
  await expect(fetchSystemStatistics()).rejects.toMatchObject({ response: { status: 404 } })
})

test('returns 0 instead of dividing by 0, and rounds halves up', () => {
  expect([
    formatPercent(1, 0),
    formatPercent(1, 8),
    ratio(5, 2),
    ratio(1, 3, 1),
    ratio(4, 0, 1),
  ]).toEqual(['0%', '13%', 3, 0.3, 0])
  expect([3725, 59, null].map(formatDuration)).toEqual([
    '1 giờ 2 phút',
    '0 giờ 0 phút',
    '0 giờ 0 phút',
  ])
})
