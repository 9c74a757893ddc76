/**
 * Parses a time from the server. A date without a time means this day in the user's time zone, not
 * midnight in UTC.
 */
export const parseServerTime = (text: string | null | undefined) =>
  new Date(text && /^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T00:00` : (text ?? ''))

/**
 * Creates a function that formats times from the server. It returns `fallback` if the time is
 * missing or invalid.
 */
export const createTimeFormatter =
  <Text>(format: (time: Date) => Text, fallback: Text) =>
  (time: string | null | undefined): Text => {
    const date = parseServerTime(time)
    return Number.isNaN(date.getTime()) ? fallback : format(date)
  }
