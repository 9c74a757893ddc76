/** A part of a recording, in seconds from its start. */
export interface TimeRange {
  from: number
  to: number
}

/** Players tell their time only a few times a second: the beginning of what follows would sound. */
const betweenReports = 0.5

/** Calls `onReached` when a player comes to a place in its recording. Returns how to stop watching. */
export function onPlaybackReached(
  player: HTMLMediaElement,
  seconds: number,
  onReached: () => void,
) {
  let timer: ReturnType<typeof setTimeout>
  const look = () => {
    clearTimeout(timer)
    const left = (seconds - player.currentTime) / player.playbackRate
    if (left <= 0) onReached()
    else if (left < betweenReports) timer = setTimeout(onReached, left * 1000)
  }
  player.addEventListener('timeupdate', look)
  return () => {
    clearTimeout(timer)
    player.removeEventListener('timeupdate', look)
  }
}
