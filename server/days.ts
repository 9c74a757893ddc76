/** Days and times are those of the learners' country, wherever this machine stands. */
const days = new Intl.DateTimeFormat('sv', { timeZone: 'Asia/Ho_Chi_Minh' })

/** The day of a moment in Vietnam, as "YYYY-MM-DD". */
export const localDay = (time: number | string = Date.now()) => days.format(new Date(time))

/** The moment of a date and time in Vietnam, such as "2026-12-24T08:00". There is no summer time. */
export const momentOf = (time: string) => new Date(`${time}+07:00`)

export const dayAfter = (day: string, count: number) =>
  new Date(Date.parse(day) + count * 86_400_000).toISOString().slice(0, 10)

/** Whether something whose last day this is has ended. */
export const hasPassed = (lastDay: string) => lastDay.slice(0, 10) < localDay()
