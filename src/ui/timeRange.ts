/** A part of a recording, in seconds from its start. */
export interface TimeRange {
  from: number
  to: number
}

/** Players tell their time only a few times a second: the beginning of what follows would sound. */
const updateInterval = 0.5

/** Calls `onReached` when a player comes to a place in its recording. Returns how to stop watching. */
export function onPlaybackReached(
  player: HTMLMediaElement,
  seconds: number,
  onReached: () => void,
) {
  let timer: ReturnType<typeof setTimeout>
  const checkTime = () => {
    clearTimeout(timer)
    const secondsLeft = (seconds - player.currentTime) / player.playbackRate
    if (secondsLeft <= 0) onReached()
    else if (secondsLeft < updateInterval) timer = setTimeout(onReached, secondsLeft * 1000)
  }
  player.addEventListener('timeupdate', checkTime)
  return () => {
    clearTimeout(timer)
    player.removeEventListener('timeupdate', checkTime)
  }
}
