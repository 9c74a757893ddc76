import { startOfMonth, subMonths } from 'date-fns'
import type { Data } from '@/api/responses'
import { get, getList, path, post, recoverLostResponse } from '@/api/request'
import { fetchTodayCheckinStatus } from '@/session/gamification'
import { type CheckinCalendarEntry, getCheckinDays, toIsoDate } from './days'

export interface CheckinStats {
  current_streak: number
  longest_streak: number
  total_checkins: number
}

interface CheckinResponse extends Data<Pick<CheckinStats, 'current_streak'> | null> {
  success: boolean
  message: string
}

export const fetchCheckinStats = () =>
  get<Data<Partial<CheckinStats> | null>>(path`/checkin/stats`, 'Error fetching check-in stats:')

/** January is month 1. */
const fetchCheckinCalendar = (year: number, month: number) =>
  getList<CheckinCalendarEntry>(path`/checkin/calendar`, 'Error fetching monthly calendar:', {
    year,
    month,
  })

async function fetchMonth(monthsAgo: number) {
  const firstDay = subMonths(startOfMonth(new Date()), monthsAgo)
  const { data } = await fetchCheckinCalendar(firstDay.getFullYear(), firstDay.getMonth() + 1)
  return { data, startsWithCheckin: getCheckinDays(data).has(toIsoDate(firstDay)) }
}

/** Fetches the check-ins of this month and the last one, and of earlier ones if the streak may have started there. */
export async function fetchRecentCheckins() {
  const months = await Promise.all([0, 1].map(fetchMonth))
  while (months.slice(1).every(({ startsWithCheckin }) => startsWithCheckin)) {
    // Double the number of months each time, so that a streak of a year needs few rounds.
    const earlierMonths = months.map((_, i) => fetchMonth(months.length + i))
    months.push(...(await Promise.all(earlierMonths)))
  }
  return { data: months.flatMap(({ data }) => data) }
}

export const performCheckin = () =>
  post<CheckinResponse>(path`/checkin`, 'Error performing daily check-in:', {}).catch(
    recoverLostResponse(async () => {
      const { data } = await fetchTodayCheckinStatus({ requireFresh: true })
      return data?.checked_in && { success: true, message: '', data }
    }),
  )
