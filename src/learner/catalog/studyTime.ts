import type { TFunction } from '@/i18n'

/** Study time in the two largest units that it reaches; the rest is dropped, never rounded up. */
export function formatStudyTime(t: TFunction, seconds: number | string | null | undefined): string {
  const text = (form: string, values?: Record<string, number>) =>
    t(`courses:courseDetail.timeFormat.${form}`, values)
  if (!seconds) return text('zeroMinutes')

  const total = Number(seconds)
  const days = Math.floor(total / 86_400)
  const hours = Math.floor((total % 86_400) / 3600)
  const minutes = Math.floor((total % 3600) / 60)
  if (days) return hours ? text('daysAndHours', { days, hours }) : text('days', { days })
  if (hours) return minutes ? text('hoursAndMinutes', { hours, minutes }) : text('hours', { hours })
  return minutes ? text('minutes', { minutes }) : text('seconds', { seconds: total % 60 })
}
