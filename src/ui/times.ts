/** A time of the server's. A day alone is that day wherever the reader is, and not midnight in Greenwich. */
export const parseServerTime = (text: string | null | undefined) =>
  new Date(text && /^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T00:00` : (text ?? ''))

/** Writes times of the server's. What is missing or names no time reads as `none`. */
export const timeFormat =
  <Text>(format: (time: Date) => Text, fallback: Text) =>
  (time: string | null | undefined): Text => {
    const date = parseServerTime(time)
    return Number.isNaN(date.getTime()) ? fallback : format(date)
  }
