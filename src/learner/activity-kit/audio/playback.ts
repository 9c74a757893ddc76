import { applyVolume } from '@/ui/applyVolume'
import { type TimeRange, callAtTime } from '@/ui/timeRange'
import { isAutoplayRefusal, releasePlayer } from './players'

export interface PlaybackOptions {
  onStart?: () => void
  /** Called whenever more of the file has arrived. */
  onProgress?: () => void
  /** Called once, when the clip has ended or has taken too long. */
  onEnd?: () => void
  /** Called when the browser can't play the file. */
  onBroken?: (error: unknown) => void
  /** Stops the clip without calling any callback. */
  signal?: AbortSignal
  /** Plays only this part of the clip. */
  part?: TimeRange
  /** Returns the playback rate. Also called during playback, because the learner can change the speed. */
  getSpeed?: () => number
  /** Returns the volume, from 0 to 1. Also called during playback. By default, the player's volume stays. */
  getVolume?: () => number
}

const gracePeriod = 3000
const assumedDuration = 5

/**
 * Plays a clip to its end and releases the player. If the clip hangs, the promise resolves after a timeout.
 */
export function playToEnd(
  player: HTMLAudioElement,
  {
    onStart,
    onProgress,
    onEnd,
    onBroken,
    signal,
    part,
    getSpeed = () => 1,
    getVolume,
  }: PlaybackOptions = {},
): Promise<void> {
  return new Promise((resolve, reject) => {
    const listening = new AbortController()
    let timeout: ReturnType<typeof setTimeout>
    const finish = (settle: () => void) => {
      // `play()` can still fail after the clip has ended. Don't release the player then: another sound may use it.
      if (listening.signal.aborted) return
      clearTimeout(timeout)
      listening.abort()
      releasePlayer(player)
      settle()
    }
    const handleEnd = () =>
      finish(() => {
        onEnd?.()
        resolve()
      })
    const getSecondsToPlay = () => {
      const isLoaded = !Number.isNaN(player.duration)
      if (part && isLoaded) return part.to - part.from
      return Number.isFinite(player.duration) ? player.duration : assumedDuration
    }
    const updateSettings = () => {
      const speed = getSpeed()
      // iPhones can interrupt the sound when the rate is set, even to the same value.
      if (player.playbackRate !== speed) player.playbackRate = speed
      if (getVolume) applyVolume(player, getVolume())
    }
    // Restart the timeout when the browser has read the clip's duration, and while the clip is loading: on a slow
    // network, loading can take longer than playing.
    const restartTimeout = () => {
      clearTimeout(timeout)
      const limit = (getSecondsToPlay() / player.playbackRate) * 1000 + gracePeriod
      timeout = setTimeout(() => {
        console.warn(`Audio playback timed out after ${limit}ms`)
        handleEnd()
      }, limit)
    }
    const handleError = () => {
      const { error } = player
      finish(() => {
        onBroken?.(error)
        reject(new Error('Audio playback failed'))
      })
    }

    const untilFinished = { signal: listening.signal }
    signal?.addEventListener('abort', () => finish(resolve), untilFinished)
    player.addEventListener('durationchange', restartTimeout, untilFinished)
    player.addEventListener('progress', restartTimeout, untilFinished)
    player.addEventListener('progress', () => onProgress?.(), untilFinished)
    player.addEventListener('playing', restartTimeout, untilFinished)
    player.addEventListener('ratechange', restartTimeout, untilFinished)
    player.addEventListener('timeupdate', updateSettings, untilFinished)
    player.addEventListener('ended', handleEnd, untilFinished)
    player.addEventListener('error', handleError, untilFinished)
    if (part) {
      player.currentTime = part.from
      listening.signal.addEventListener('abort', callAtTime(player, part.to, handleEnd))
    }
    updateSettings()
    restartTimeout()
    player.play().then(
      () => {
        if (!listening.signal.aborted) onStart?.()
      },
      (refusal: unknown) => {
        if (isAutoplayRefusal(refusal)) return finish(() => reject(refusal))
        // Don't call `finish` here. Some browsers reject `play()` before they fire "error", and `handleError` must
        // still call `onBroken`.
        clearTimeout(timeout)
        reject(refusal)
      },
    )
  })
}
