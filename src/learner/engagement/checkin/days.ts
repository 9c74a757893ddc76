import { addDays, format, parseISO, startOfWeek, subDays } from 'date-fns'
import type { CheckinCalendarEntry } from './service'

/** A day of the learner's calendar as "YYYY-MM-DD". */
export const dayOf = (date: Date) => format(date, 'yyyy-MM-dd')

const monday = (today: Date) => startOfWeek(today, { weekStartsOn: 1 })

/** Monday to Sunday. */
export const weekOf = (today: Date) =>
  Array.from({ length: 7 }, (_, i) => addDays(monday(today), i))

/** The months that hold this week's days so far, each by its first day that counts. */
export const monthsOf = (today: Date) =>
  monday(today).getMonth() === today.getMonth() ? [today] : [monday(today), today]

/** The days with a check-in; an entry that names no day is left out. */
export function checkedDays(entries: CheckinCalendarEntry[]): Set<string> {
  const days = new Set<string>()
  for (const entry of entries) {
    try {
      const { date, has_checkin } =
        typeof entry === 'string' ? { date: entry, has_checkin: true } : entry
      if (has_checkin) days.add(dayOf(parseISO(date)))
    } catch (error) {
      console.error('Error in isCheckedIn:', entry, error)
    }
  }
  return days
}

/** How many days in a row have a check-in, up to this one. */
export function runLength(days: Set<string>, last: Date): number {
  let run = 0
  while (days.has(dayOf(subDays(last, run)))) run += 1
  return run
}

/** The next streak that brings a reward. A streak that has just reached one still shows it from 14 days on. */
export function nextMilestone(streak: number): { days: number; xp: number } {
  if (streak < 3) return { days: 3, xp: 15 }
  if (streak < 7) return { days: 7, xp: 30 }
  return { days: Math.max(14, Math.ceil(streak / 7) * 7), xp: 50 }
}
