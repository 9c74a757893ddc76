import type { Data } from '@/api/responses'
import { get, getList, path, post, recoverLostResponse } from '@/api/request'
import { fetchTodayCheckinStatus } from '@/session/gamification'

export interface CheckinStats {
  current_streak: number
  longest_streak: number
  total_checkins: number
}

/** Some servers send only the days with a check-in, as "YYYY-MM-DD". Others send every day with a flag. */
export type CheckinCalendarEntry = string | { date: string; has_checkin: boolean }

interface CheckinResponse extends Data<Pick<CheckinStats, 'current_streak'> | null> {
  success: boolean
  message: string
}

export const fetchCheckinStats = () =>
  get<Data<Partial<CheckinStats> | null>>(path`/checkin/stats`, 'Error fetching check-in stats:')
/** January is month 1. */
export const fetchCheckinCalendar = (year: number, month: number) =>
  getList<CheckinCalendarEntry>(path`/checkin/calendar`, 'Error fetching monthly calendar:', {
    year,
    month,
  })
export const performCheckin = () =>
  post<CheckinResponse>(path`/checkin`, 'Error performing daily check-in:', {}).catch(
    recoverLostResponse(async () => {
      const { data } = await fetchTodayCheckinStatus({ requireFresh: true })
      return data?.checked_in && { success: true, message: '', data }
    }),
  )
