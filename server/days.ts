const days = new Intl.DateTimeFormat('sv')

/** The day of a moment on this machine's calendar, as "YYYY-MM-DD". */
export const localDay = (time: number | string = Date.now()) => days.format(new Date(time))

/** Counts on the calendar, where a day may have 23 hours. */
export const dayAfter = (day: string, count: number) =>
  new Date(Date.parse(day) + count * 86_400_000).toISOString().slice(0, 10)
