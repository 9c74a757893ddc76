import type { ActivityStatistics } from './service'

export const activitySeries = [
  { name: 'active_users', label: 'Người dùng hoạt động' },
  { name: 'new_users', label: 'Người dùng mới' },
  { name: 'lesson_completions', label: 'Bài học hoàn thành' },
  { name: 'exam_attempts', label: 'Lượt thi' },
] as const

const quoteField = (text: string) => `"${text.replaceAll('"', '""')}"`

/** Returns a header line and one line for each date. */
export function toCsv(activity: ActivityStatistics) {
  const head = ['date', ...activitySeries.map(({ name }) => name)]
  const rows = activity.labels.map((label, i) => [
    quoteField(label),
    ...activitySeries.map(({ name }) => activity[name][i] ?? ''),
  ])
  return [head, ...rows].map((fields) => `${fields.join(',')}\n`).join('')
}
