import { addDays, format, parseISO, startOfWeek, subDays } from 'date-fns'

/** Some servers send only the days with a check-in, as "YYYY-MM-DD". Others send every day with a flag. */
export type CheckinCalendarEntry = string | { date: string; has_checkin: boolean }

/** Returns the date in the device's time zone as "YYYY-MM-DD". */
export const toIsoDate = (date: Date) => format(date, 'yyyy-MM-dd')

/** Returns the days from Monday to Sunday. */
export const getWeekDays = (today: Date) =>
  Array.from({ length: 7 }, (_, i) => addDays(startOfWeek(today, { weekStartsOn: 1 }), i))

/** Returns the days with a check-in as "YYYY-MM-DD". Skips entries with an invalid date. */
export function getCheckinDays(entries: CheckinCalendarEntry[]): Set<string> {
  const days = new Set<string>()
  for (const entry of entries) {
    try {
      const { date, has_checkin } =
        typeof entry === 'string' ? { date: entry, has_checkin: true } : entry
      if (has_checkin) days.add(toIsoDate(parseISO(date)))
    } catch (error) {
      console.error('Error in isCheckedIn:', entry, error)
    }
  }
  return days
}

/** Counts the consecutive days with a check-in that end with `lastDay`. */
export function countStreak(days: Set<string>, lastDay: Date): number {
  let streak = 0
  while (days.has(toIsoDate(subDays(lastDay, streak)))) streak += 1
  return streak
}

/** Returns the next milestone and its reward. On day 14, 21, 28 and so on, the milestone is the current day. */
export function getNextMilestone(streak: number): { days: number; xp: number } {
  if (streak < 3) return { days: 3, xp: 15 }
  if (streak < 7) return { days: 7, xp: 30 }
  return { days: Math.max(14, Math.ceil(streak / 7) * 7), xp: 50 }
}
