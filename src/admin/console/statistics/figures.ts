/** Divides and rounds. Returns 0 if `whole` is 0. */
export const ratio = (part: number, whole: number, digits = 0) =>
  whole ? Math.round((part / whole) * 10 ** digits) / 10 ** digits : 0

export const formatPercent = (part: number, whole: number) => `${ratio(part * 100, whole)}%`

export function formatDuration(seconds: number | null | undefined) {
  const minutes = Math.floor((seconds ?? 0) / 60)
  return `${Math.floor(minutes / 60)} giờ ${minutes % 60} phút`
}
