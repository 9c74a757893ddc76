import { users } from '../accounts/accounts'
import { courseTables, progresses } from '../courses/courses'
import { addDays, localDay } from '../days'
import { checkins } from '../engagement/checkins'
import { earnings } from '../engagement/experience'
import { examTables } from '../exams/records'
import type { Feature } from '../http'
import type { Store } from '../store'
import { vocabularies } from '../language/vocabulary'

/** Something that a user did on a day. */
interface Deed {
  user_id: number
  day: string
}

const deed = (user_id: number, time: string): Deed => ({ user_id, day: localDay(time) })

function deedsIn(store: Store) {
  const kinds = {
    registrations: users(store)
      .all()
      .map((user) => deed(user.id, user.created_at)),
    lessons: progresses(store)
      .filter((row) => row.completed)
      .map((row) => deed(row.user_id, row.completed_at!)),
    exams: examTables(store)
      .attempts.all()
      .map((row) => deed(row.user_id, row.created_at)),
  }
  const visits = checkins(store)
    .all()
    .map(({ user_id, date }) => ({ user_id, day: date }))
  const gains = earnings(store)
    .all()
    .map((row) => deed(row.user_id, row.created_at))
  return { ...kinds, all: [...kinds.lessons, ...kinds.exams, ...visits, ...gains] }
}

const usersOf = (deeds: Deed[]) => new Set(deeds.map((row) => row.user_id)).size

const dayLength = 86_400_000

/** The points of the time axis: each names its days alike. */
const pointOf: Record<string, (day: string) => string> = {
  daily: (day) => day,
  weekly: (day) => addDays(day, -((new Date(day).getUTCDay() + 6) % 7)),
  monthly: (day) => day.slice(0, 7),
}

/** A date field sends years such as 0002 while somebody types into it. */
const mostDays = 3660

function daysBetween(start: string, end: string) {
  const days = Math.floor((Date.parse(end) - Date.parse(start)) / dayLength) + 1
  const count = Math.max(0, Math.min(days, mostDays))
  return Array.from({ length: count }, (_, i) => addDays(end, i + 1 - count))
}

export const adminStatistics: Feature = {
  name: 'admin-statistics',

  routes({ admin }, store) {
    admin.get('/statistics/system', (c) => {
      const { all, registrations, exams } = deedsIn(store)
      // Spans of days, so that the month never holds less than the week.
      const within = (days: number) => {
        const first = addDays(localDay(), 1 - days)
        return (row: Deed) => row.day >= first
      }
      const tables = courseTables(store)
      const studied = progresses(store).all()
      const done = studied.filter((row) => row.completed)
      const total_study_time = studied.reduce((sum, row) => sum + row.study_time, 0)
      return c.json({
        total_users: registrations.length,
        new_users_today: registrations.filter(within(1)).length,
        new_users_this_week: registrations.filter(within(7)).length,
        new_users_this_month: registrations.filter(within(30)).length,
        active_today: usersOf(all.filter(within(1))),
        active_this_week: usersOf(all.filter(within(7))),
        active_this_month: usersOf(all.filter(within(30))),
        total_courses: tables.courses.all().length,
        total_lessons: tables.lessons.all().length,
        total_vocabularies: vocabularies(store).all().length,
        // Each once, since the page shows them as a share of all lessons.
        completed_lessons: new Set(done.map((row) => row.lesson_id)).size,
        exam_attempts: exams.length,
        practice_sessions: studied.length,
        total_study_time,
        avg_study_time_per_user: Math.round(total_study_time / registrations.length),
      })
    })

    admin.get('/statistics/activity', (c) => {
      const { period = 'daily', start_date, end_date } = c.req.query()
      const end = end_date || localDay()
      const days = daysBetween(start_date || addDays(end, -30), end)
      const point = pointOf[period] ?? pointOf.daily!
      const labels = [...new Set(days.map(point))]
      const { all, registrations, lessons, exams } = deedsIn(store)
      const [first = '', last = ''] = [days[0], days.at(-1)]
      const series = (deeds: Deed[], count = (some: Deed[]) => some.length) => {
        const within = deeds.filter(({ day }) => day >= first && day <= last)
        return labels.map((label) => count(within.filter(({ day }) => point(day) === label)))
      }
      return c.json({
        labels,
        active_users: series(all, usersOf),
        new_users: series(registrations),
        lesson_completions: series(lessons),
        exam_attempts: series(exams),
      })
    })
  },
}
