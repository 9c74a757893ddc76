import type { TFunction } from '@/i18n'

/** Returns the time in its two largest units, such as days and hours, rounded down. */
export function formatStudyTime(t: TFunction, seconds: number | string | null | undefined): string {
  const format = (form: string, values?: Record<string, number>) =>
    t(`courses:courseDetail.timeFormat.${form}`, values)
  if (!seconds) return format('zeroMinutes')

  const total = Number(seconds)
  const days = Math.floor(total / 86_400)
  const hours = Math.floor((total % 86_400) / 3600)
  const minutes = Math.floor((total % 3600) / 60)
  if (days) return hours ? format('daysAndHours', { days, hours }) : format('days', { days })
  if (hours)
    return minutes ? format('hoursAndMinutes', { hours, minutes }) : format('hours', { hours })
  return minutes ? format('minutes', { minutes }) : format('seconds', { seconds: total % 60 })
}
