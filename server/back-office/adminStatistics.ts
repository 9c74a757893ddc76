import { users } from '../accounts/accounts'
import { courseTables, progresses, studyLog } from '../courses/courses'
import { addDays, vietnameseDay } from '../days'
import { checkins } from '../engagement/checkins'
import { examTables } from '../exams/records'
import type { Feature } from '../http'
import type { Store } from '../store'
import { vocabularies } from '../language/vocabulary'

/** An activity of a user, such as a completed lesson. */
interface Activity {
  user_id: number
  day: string
}

const toActivities = (rows: { user_id: number; created_at: string }[]): Activity[] =>
  rows.map(({ user_id, created_at }) => ({ user_id, day: vietnameseDay(created_at) }))

function loadActivities(store: Store) {
  const registrations = toActivities(
    users(store)
      .all()
      .map(({ id, created_at }) => ({ user_id: id, created_at })),
  )
  const studied = studyLog(store).all()
  const lessons = toActivities(studied.filter((row) => row.completed))
  const exams = toActivities(examTables(store).attempts.all())
  const dailyCheckins = checkins(store)
    .all()
    .map(({ user_id, date }) => ({ user_id, day: date }))
  const learning = [...toActivities(studied), ...exams, ...dailyCheckins]
  return { registrations, lessons, exams, learning }
}

const countUsers = (activities: Activity[]) => new Set(activities.map((row) => row.user_id)).size

const dayLength = 86_400_000

/** Returns the label for a day on the time axis of the chart. Days with the same label are counted together. */
const labelOf: Record<string, (day: string) => string> = {
  daily: (day) => day,
  weekly: (day) => addDays(day, -((new Date(day).getUTCDay() + 6) % 7)),
  monthly: (day) => day.slice(0, 7),
}

/**
 * The maximum number of days in the chart. While somebody types the start date, the page already requests years such as
 * 0002. Without a limit, the chart would then have hundreds of thousands of days.
 */
const maxDays = 3660

function daysBetween(start: string, end: string) {
  const days = Math.floor((Date.parse(end) - Date.parse(start)) / dayLength) + 1
  const count = Math.max(0, Math.min(days, maxDays))
  return Array.from({ length: count }, (_, i) => addDays(end, i + 1 - count))
}

export const adminStatistics: Feature = {
  name: 'admin-statistics',

  routes({ admin }, store) {
    admin.get('/statistics/system', (c) => {
      const { learning, registrations, exams } = loadActivities(store)
      // Count the last 7 and 30 days instead of the calendar week and month. Otherwise, the numbers for the month would
      // be lower than those for the week when a month has just begun.
      const isInLastDays = (days: number) => {
        const first = addDays(vietnameseDay(), 1 - days)
        return (row: Activity) => row.day >= first
      }
      const tables = courseTables(store)
      const lessonProgress = progresses(store).all()
      const completed = lessonProgress.filter((row) => row.completed)
      const total_study_time = studyLog(store)
        .all()
        .reduce((sum, row) => sum + row.study_time, 0)
      return c.json({
        total_users: registrations.length,
        new_users_today: registrations.filter(isInLastDays(1)).length,
        new_users_this_week: registrations.filter(isInLastDays(7)).length,
        new_users_this_month: registrations.filter(isInLastDays(30)).length,
        active_today: countUsers(learning.filter(isInLastDays(1))),
        active_this_week: countUsers(learning.filter(isInLastDays(7))),
        active_this_month: countUsers(learning.filter(isInLastDays(30))),
        total_courses: tables.courses.all().length,
        total_lessons: tables.lessons.all().length,
        total_vocabularies: vocabularies(store).all().length,
        // Count each lesson once, because the page shows this number as a share of all lessons.
        completed_lessons: new Set(completed.map((row) => row.lesson_id)).size,
        exam_attempts: exams.length,
        practice_sessions: lessonProgress.length,
        total_study_time,
        avg_study_time_per_user: Math.round(total_study_time / registrations.length),
      })
    })

    admin.get('/statistics/activity', (c) => {
      const { period = 'daily', start_date, end_date } = c.req.query()
      const end = end_date || vietnameseDay()
      const days = daysBetween(start_date || addDays(end, -30), end)
      const toLabel = labelOf[period] ?? labelOf.daily!
      const labels = [...new Set(days.map(toLabel))]
      const { learning, registrations, lessons, exams } = loadActivities(store)
      const [first = '', last = ''] = [days[0], days.at(-1)]
      const series = (activities: Activity[], count = (group: Activity[]) => group.length) => {
        const groups = new Map(labels.map((label): [string, Activity[]] => [label, []]))
        for (const activity of activities) {
          const { day } = activity
          if (day >= first && day <= last) groups.get(toLabel(day))!.push(activity)
        }
        return [...groups.values()].map(count)
      }
      return c.json({
        labels,
        active_users: series(learning, countUsers),
        new_users: series(registrations),
        lesson_completions: series(lessons),
        exam_attempts: series(exams),
      })
    })
  },
}
