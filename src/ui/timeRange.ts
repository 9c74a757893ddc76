/** A part of a recording, in seconds from its start. */
export interface TimeRange {
  from: number
  to: number
}

/**
 * The longest time between two `timeupdate` events, in seconds. When less time remains until the
 * callback, a timer calls it, because the next event could come too late.
 */
const longestUpdateGap = 0.5

/**
 * Calls `callback` when playback reaches the given second or the end of the recording, which can be
 * shorter. Returns a function that stops watching.
 */
export function callAtTime(player: HTMLMediaElement, seconds: number, callback: () => void) {
  let timer: ReturnType<typeof setTimeout>
  const handleEnd = () => {
    clearTimeout(timer)
    callback()
  }
  const checkTime = () => {
    clearTimeout(timer)
    const secondsLeft = (seconds - player.currentTime) / player.playbackRate
    if (secondsLeft <= 0) callback()
    else if (secondsLeft < longestUpdateGap && !player.paused) {
      timer = setTimeout(callback, secondsLeft * 1000)
    }
  }
  player.addEventListener('timeupdate', checkTime)
  player.addEventListener('ended', handleEnd)
  return () => {
    clearTimeout(timer)
    player.removeEventListener('timeupdate', checkTime)
    player.removeEventListener('ended', handleEnd)
  }
}
