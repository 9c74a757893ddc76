import { timeFormat, parseServerTime } from '@/ui/times'

const money = new Intl.NumberFormat('vi-VN', { style: 'currency', currency: 'USD' })

/** An amount in US dollars. */
export const formatMoney = (amount: number | string | null | undefined) =>
  money.format(Number(amount) || 0)

const minute = new Intl.DateTimeFormat('vi-VN', {
  year: 'numeric',
  month: '2-digit',
  day: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
})

/** A day with its time, or "N/A" where there is none. */
export const formatDateTime = timeFormat(minute.format, 'N/A')

/** A day as the reader's system writes it, or nothing. */
export const formatLocalDay = timeFormat((time) => time.toLocaleDateString(), '')

const units = ['Bytes', 'KB', 'MB', 'GB', 'TB']

export function formatFileSize(size: number | string | null | undefined) {
  const bytes = Number(size) || 0
  const unit = Math.min(Math.floor(Math.log(Math.max(bytes, 1)) / Math.log(1024)), units.length - 1)
  return `${Number((bytes / 1024 ** unit).toFixed(2))} ${units[unit]}`
}

const twoDigits = (value: number) => String(value).padStart(2, '0')

/**
 * A time of the server's on the reader's own clock: "24/12/26", "24/12/2026" or "24/12/2026 02:05:09", whose
 * hours go to 12. Empty where there is none.
 */
export function formatDate(
  time: string | null | undefined,
  form: 'date' | 'datefullyear' | 'fulldate' = 'date',
) {
  const date = parseServerTime(time)
  if (Number.isNaN(date.getTime())) return ''
  const year = date.getFullYear()
  const day = [date.getDate(), date.getMonth() + 1].map(twoDigits).join('/')
  if (form === 'date') return `${day}/${twoDigits(year % 100)}`
  if (form === 'datefullyear') return `${day}/${year}`
  const clock = [date.getHours() % 12 || 12, date.getMinutes(), date.getSeconds()]
  return `${day}/${year} ${clock.map(twoDigits).join(':')}`
}
