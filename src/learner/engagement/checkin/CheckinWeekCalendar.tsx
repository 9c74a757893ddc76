/*
 * Shows the current week as seven cells, with a flame on each day that has a check-in and the day
 * of the month on the others. The entries become a set of dates, and each cell counts its own
 * streak backwards from its date, so a streak can reach back beyond the visible week. Cells and
 * highlight come from the same `now`, so they move on together when the day changes.
 */
import { Flame } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { useNow } from '@/ui/useNow'
import {
  type CheckinCalendarEntry,
  getCheckinDays,
  toIsoDate,
  countStreak,
  getWeekDays,
} from './days'

/**
 * Parts of the translation keys, in the order of `getWeekDays`, which starts on Monday.
 */
const dayNames = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday']

/** The flame icon gets bigger and darker with a longer streak. */
function getFlameClass(streak: number) {
  // The highest limit comes first. For example, 8 days get the largest flame, 7 the second
  // largest, 3 the third and 1 the smallest.
  if (streak > 7) return 'size-8 text-red-800'
  if (streak > 3) return 'size-7 text-red-600'
  return streak > 1 ? 'size-6 text-orange-600' : 'size-5 text-orange-400'
}

export function CheckinWeekCalendar({ entries }: { entries: CheckinCalendarEntry[] }) {
  const { t } = useTranslation()
  const checkinDays = getCheckinDays(entries)
  const now = useNow()
  const today = toIsoDate(now)

  return (
    <ol className="grid grid-cols-7 gap-1.5 rounded-2xl bg-white p-4 shadow-sm sm:gap-3">
      {getWeekDays(now).map((date, i) => {
        const day = toIsoDate(date)
        const streak = countStreak(checkinDays, date)
        // A streak of 0 means no check-in on that day. Only days before today then look missed,
        // because today's check-in is still possible. The dates compare correctly as strings.
        const backgroundClass = streak
          ? 'bg-green-100'
          : day < today
            ? 'bg-slate-200'
            : 'bg-slate-50'
        return (
          <li
            key={day}
            aria-current={day === today ? 'date' : undefined}
            className="flex flex-col justify-center text-center"
          >
            <span className="mb-1 block text-xs font-medium text-slate-600">
              {t(`gamification:checkin.calendar.dayLabels.${dayNames[i]}`)}
            </span>
            <span
              className={`flex max-h-24 grow items-center justify-center rounded-xl ${backgroundClass} ${day === today ? 'ring-2 ring-brand-strong' : ''}`}
            >
              <span className="relative flex size-12 max-w-full items-center justify-center">
                {streak > 0 ? (
                  <Flame
                    role="img"
                    aria-label={t('gamification:checkin.dailyCheckin.successTitle')}
                    fill="currentColor"
                    className={`animate-pulse ${getFlameClass(streak)}`}
                  />
                ) : (
                  date.getDate()
                )}
                {streak > 3 && (
                  <span className="absolute -top-1 -right-1 min-w-5 rounded-full bg-red-700 px-1 text-xs leading-5 font-semibold text-white">
                    {streak}
                  </span>
                )}
              </span>
            </span>
          </li>
        )
      })}
    </ol>
  )
}
