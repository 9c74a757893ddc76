import { format } from 'date-fns'
import { createTimeFormatter, parseServerTime } from '@/ui/times'

/** Formats a number as the user's browser does, for example as "12.345". A missing number becomes 0. */
export const formatNumber = (number: number | null | undefined) => (number ?? 0).toLocaleString()

const moneyFormat = new Intl.NumberFormat('vi-VN', { style: 'currency', currency: 'USD' })

/** Formats an amount in US dollars. */
export const formatMoney = (amount: number | string | null | undefined) =>
  moneyFormat.format(Number(amount) || 0)

const dateTimeFormat = new Intl.DateTimeFormat('vi-VN', {
  year: 'numeric',
  month: '2-digit',
  day: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
})

/** Formats a date with its time. Without a valid time, the result is "N/A". */
export const formatDateTime = createTimeFormatter(dateTimeFormat.format, 'N/A')

/** Formats a date as the user's browser does. Without a valid time, the result is empty. */
export const formatLocalDay = createTimeFormatter((time) => time.toLocaleDateString(), '')

const units = ['Bytes', 'KB', 'MB', 'GB', 'TB']

export function formatFileSize(size: number | string | null | undefined) {
  const bytes = Number(size) || 0
  const unit = Math.min(Math.floor(Math.log(Math.max(bytes, 1)) / Math.log(1024)), units.length - 1)
  return `${Number((bytes / 1024 ** unit).toFixed(2))} ${units[unit]}`
}

const twoDigits = (value: number) => String(value).padStart(2, '0')

/** Returns the day in the user's time zone as the value of a date field. */
export const toDateInput = (time: Date | number) => format(time, 'yyyy-MM-dd')

/**
 * Formats a server time in the user's time zone: "24/12/26", "24/12/2026" or "24/12/2026 02:05:09",
 * with a 12-hour clock. Without a valid time, the result is empty.
 */
export function formatDate(
  time: string | null | undefined,
  form: 'date' | 'datefullyear' | 'fulldate' = 'date',
) {
  const date = parseServerTime(time)
  if (Number.isNaN(date.getTime())) return ''
  const year = date.getFullYear()
  const dayAndMonth = [date.getDate(), date.getMonth() + 1].map(twoDigits).join('/')
  if (form === 'date') return `${dayAndMonth}/${twoDigits(year % 100)}`
  const dateWithFullYear = `${dayAndMonth}/${year}`
  if (form === 'datefullyear') return dateWithFullYear
  const hourOf12HourClock = date.getHours() % 12 || 12
  const time12Hour = [hourOf12HourClock, date.getMinutes(), date.getSeconds()]
  return `${dateWithFullYear} ${time12Hour.map(twoDigits).join(':')}`
}
