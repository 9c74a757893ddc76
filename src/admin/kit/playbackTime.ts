import { formatClock } from '@/ui/formatClock'

/** Formats a position in a recording: "12:07", or "1:02:05" after an hour. Invalid values become "0:00". */
export function formatPlaybackTime(time?: number | string | null): string {
  const seconds = Math.max(0, Number(time))
  if (!Number.isFinite(seconds)) return formatClock(0)
  const hours = Math.floor(seconds / 3600)
  return hours ? `${hours}:${formatClock(seconds % 3600, 2)}` : formatClock(seconds)
}
