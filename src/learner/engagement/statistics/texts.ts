import type { TFunction } from '@/i18n'

/** Empty where there is none. */
export const percentageText = (value: number | string | null | undefined) =>
  value == null ? '' : `${typeof value === 'number' ? value.toFixed(1) : value}%`

/** Whole hours and whole minutes, without days. */
export function durationText(t: TFunction, seconds: number | string | null | undefined): string {
  const minutes = Math.floor((Number(seconds) || 0) / 60)
  const [hours, rest] = [Math.floor(minutes / 60), minutes % 60]
  return `${hours} ${t('userStats:timeFormat.hours')} ${rest} ${t('userStats:timeFormat.minutes')}`
}
