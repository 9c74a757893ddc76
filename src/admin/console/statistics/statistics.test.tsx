import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { beforeEach, expect, test } from 'vitest'
import { connectLocalServer, signInAs } from '@/testing/localServer'
import { renderAt } from '@/testing/render'
import AdminDashboardPage from '../dashboard/AdminDashboardPage'
import AdminStatisticsPage from './AdminStatisticsPage'
import { lastThirtyDays } from './ActivityFilters'
import { toCsv } from './csv'
import { formatDuration, formatPercent, ratio } from './figures'
import { fetchActivityStatistics, fetchSystemStatistics } from './service'

let server: ReturnType<typeof connectLocalServer>
beforeEach(async () => {
  server = connectLocalServer()
  await signInAs('admin')
})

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

const system = {
  total_users: 200,
  new_users_today: 1,
  new_users_this_week: 5,
  new_users_this_month: 20,
  active_today: 10,
  active_this_week: 30,
  active_this_month: 50,
  total_courses: 4,
  total_lessons: 40,
  total_vocabularies: 900,
  completed_lessons: 24,
  exam_attempts: 60,
  practice_sessions: 70,
  total_study_time: 7200,
  avg_study_time_per_user: 60,
}
const activity = {
  labels: ['1/3', '2/3'],
  active_users: [11, 12],
  new_users: [21, 22],
  lesson_completions: [31, 32],
  exam_attempts: [41, 42],
}
const userChart = 'Hoạt động người dùng theo thời gian: 1/3 11 / 21, 2/3 12 / 22'
const learningChart = 'Hoạt động học tập theo thời gian: 1/3 31 / 41, 2/3 32 / 42'

test.each<[tab: string, figures: Record<string, string>, charts: string[]]>([
  [
    'Thống kê người dùng',
    {
      'Tổng người dùng': '200 1 5 20',
      'Người dùng hoạt động': '10 30 50 25%',
      'Tăng trưởng người dùng': '20 10%',
    },
    [
      'Phân bố hoạt động người dùng: Hoạt động hôm nay 10, Hoạt động tuần này 20, Hoạt động tháng này 20, Không hoạt động 150',
      userChart,
    ],
  ],
  [
    'Thống kê nội dung',
    { 'Tổng khóa học': '4 10', 'Tổng bài học': '40 24 60%', 'Tổng từ vựng': '900' },
    ['Phân bố loại nội dung: Khóa học 4, Bài học 40, Từ vựng 900'],
  ],
  [
    'Hoạt động học tập',
    {
      'Bài học đã hoàn thành': '24 0.1',
      'Lượt thi': '60 0.3',
      'Tổng thời gian học': '2 giờ 0 phút 0 giờ 1 phút',
    },
    [learningChart],
  ],
  ['Xu hướng', {}, [userChart, learningChart]],
  [
    'dashboard',
    {
      'Tổng Người Dùng': '200 1 5',
      'Người Dùng Hoạt Động': '10 30 50',
      'Nội Dung': '4 40 900',
      'Hoạt Động Học Tập': '24 60 70',
      'Thời Gian Học': '2h 0m 0h 1m',
    },
    [
      'Hoạt Động Người Dùng Theo Thời Gian: 1/3 11 / 21, 2/3 12 / 22',
      'Hoạt Động Học Tập Theo Thời Gian: 1/3 31 / 41, 2/3 32 / 42',
    ],
  ],
])('shows the figures and charts of "%s"', async (tab, figures, charts) => {
  server.replaceResponse('/admin/statistics/system', 200, system)
  server.replaceResponse('/admin/statistics/activity', 200, activity)
  if (tab === 'dashboard') renderAt('/admin', <AdminDashboardPage />)
  else {
    const user = renderAt('/admin/statistics', <AdminStatisticsPage />)
    await user.click(await screen.findByRole('tab', { name: tab }))
  }
  await screen.findByRole('img', { name: charts.at(-1) })
  expect(getNames(screen.getAllByRole('img'))).toEqual(charts)
  for (const [title, values] of Object.entries(figures)) {
    const card = screen.getByRole('heading', { name: title }).parentElement!
    expect(getTexts(card.querySelectorAll('p, dd')).join(' '), title).toBe(values)
  }
  if (tab === 'Xu hướng') {
    expect(getTexts(screen.getAllByRole('cell')).join(' ')).toBe('1/3 11 21 31 41 2/3 12 22 32 42')
  }
})

const getTexts = (elements: Iterable<Element>) =>
  Array.from(elements, ({ textContent }) => textContent)
const getNames = (charts: Element[]) => charts.map((chart) => chart.getAttribute('aria-label'))

test.each([
  ['dashboard', AdminDashboardPage],
  ['statistics', AdminStatisticsPage],
])('%s: requests the chosen period, and says what can’t be loaded', async (_, Page) => {
  const refusal = server.refuseLoads()
  const user = renderAt('/admin', <Page />)
  await screen.findByText(/^Không thể tải thống kê hệ thống\./)
  await screen.findByText(/^Không thể tải thống kê hoạt động\./)
  expect(screen.queryByText('Đang tải...')).toBeNull()

  const getLastPath = () => server.requests.at(-1)!.path
  await user.selectOptions(screen.getByRole('combobox'), 'Hàng tháng')
  for (const [label, value] of [
    ['Ngày bắt đầu', '2026-01-02'],
    ['Ngày kết thúc', '2026-03-04'],
  ] as const) {
    fireEvent.change(screen.getByLabelText(label), { target: { value } })
    await waitFor(() => expect(getLastPath()).toContain(value))
  }
  expect(getLastPath()).toBe(
    '/admin/statistics/activity?period=monthly&start_date=2026-01-02&end_date=2026-03-04',
  )

  refusal.mockRestore()
  server.replaceResponse('/admin/statistics/activity', 500)
  const notice = screen.getByText(/^Không thể tải thống kê hệ thống\./).parentElement!
  await user.click(within(notice).getByRole('button', { name: 'Thử lại' }))
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Thử lại' })).toHaveLength(1))
})
