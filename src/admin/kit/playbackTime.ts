import { formatMinutes } from '@/ui/formatMinutes'

/** A place in a recording: "12:07", after an hour "1:02:05". What is no time counts as its start. */
export function formatPlaybackTime(time?: number | string | null): string {
  const seconds = Math.max(0, Number(time))
  if (!Number.isFinite(seconds)) return formatMinutes(0)
  const hours = Math.floor(seconds / 3600)
  return hours ? `${hours}:${formatMinutes(seconds % 3600, 2)}` : formatMinutes(seconds)
}
