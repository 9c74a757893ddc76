import { type TimeRange, onPlaybackReached } from '@/ui/timeRange'
import { isAutoplayRefusal, releasePlayer } from './players'

interface Options {
  onStart?: () => void
  /** Comes once, however the clip ends. */
  onEnd?: () => void
  /** The player reports that the clip is broken. */
  onBroken?: (error: unknown) => void
  /** Ends the clip at once; nothing is called afterwards. */
  signal?: AbortSignal
  /** Where not the whole clip is to sound. */
  part?: TimeRange
}

const gracePeriod = 3000
const assumedDuration = 5

/**
 * Plays a clip, puts its player back and resolves at the end. A clip that hangs counts as ended after a while.
 */
export function playToEnd(
  player: HTMLAudioElement,
  { onStart, onEnd, onBroken, signal, part }: Options = {},
): Promise<void> {
  return new Promise((resolve, reject) => {
    const listening = new AbortController()
    let timeout: ReturnType<typeof setTimeout>
    const finish = (settle: () => void) => {
      // A refusal may come after the end. By then the player may be another sound's.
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
    // The duration is known only once the clip has begun to arrive.
    const restartTimeout = () => {
      clearTimeout(timeout)
      const duration = part ? part.to - part.from : player.duration
      const seconds = Number.isFinite(duration) ? duration : assumedDuration
      const limit = seconds * 1000 + gracePeriod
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
    player.addEventListener('playing', restartTimeout, untilFinished)
    player.addEventListener('ended', handleEnd, untilFinished)
    player.addEventListener('error', handleError, untilFinished)
    if (part) {
      player.currentTime = part.from
      listening.signal.addEventListener('abort', onPlaybackReached(player, part.to, handleEnd))
    }
    restartTimeout()
    player.play().then(
      () => {
        if (!listening.signal.aborted) onStart?.()
      },
      (refusal: unknown) => {
        if (isAutoplayRefusal(refusal)) return finish(() => reject(refusal))
        // Some browsers refuse to start a broken clip before they report it.
        clearTimeout(timeout)
        reject(refusal)
      },
    )
  })
}
