/** Formats days in the learners' time zone, whatever the server's own time zone is. */
const dayFormat = new Intl.DateTimeFormat('sv', { timeZone: 'Asia/Ho_Chi_Minh' })

/** Returns the day in Vietnam at the given time, as "YYYY-MM-DD". */
export const vietnameseDay = (time: number | string = Date.now()) =>
  dayFormat.format(new Date(time))

/** Parses a Vietnamese local time such as "2026-12-24T08:00". Vietnam has no daylight saving time. */
export const parseVietnameseTime = (time: string) => new Date(`${time}+07:00`)

export const addDays = (day: string, count: number) =>
  new Date(Date.parse(day) + count * 86_400_000).toISOString().slice(0, 10)

/** Returns true from the day after `lastDay` on. */
export const hasPassed = (lastDay: string) => lastDay.slice(0, 10) < vietnameseDay()
