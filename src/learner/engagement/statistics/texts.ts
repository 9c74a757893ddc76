import type { TFunction } from '@/i18n'

export const formatPercentage = (value: number | string | null | undefined) =>
  value == null ? '' : `${typeof value === 'number' ? value.toFixed(1) : value}%`

/** Returns hours and minutes, also for durations of more than a day. */
export function formatDuration(t: TFunction, seconds: number | string | null | undefined): string {
  const totalMinutes = Math.floor((Number(seconds) || 0) / 60)
  const [hours, minutes] = [Math.floor(totalMinutes / 60), totalMinutes % 60]
  return `${hours} ${t('userStats:timeFormat.hours')} ${minutes} ${t('userStats:timeFormat.minutes')}`
}
