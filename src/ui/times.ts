/** A time of the server's, written as a page wants it; empty where there is none. */
export function timeText(time: string | null | undefined, write: (date: Date) => string) {
  const date = new Date(time ?? '')
  return Number.isNaN(date.getTime()) ? '' : write(date)
}
