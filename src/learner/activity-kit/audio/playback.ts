import { type TimeRange, onPlaybackReached } from '@/ui/timeRange'
import { isAutoplayRefusal, putBack } from './players'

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

const patience = 3000
const unknownDuration = 5

/**
 * Plays a clip, puts its player back and resolves at the end. A clip that hangs counts as ended after a while.
 */
export function playToEnd(
  player: HTMLAudioElement,
  { onStart, onEnd, onBroken, signal, part }: Options = {},
): Promise<void> {
  return new Promise((resolve, reject) => {
    const use = new AbortController()
    let guard: ReturnType<typeof setTimeout>
    const finish = (outcome: () => void) => {
      // A refusal may come after the end. By then the player may be another sound's.
      if (use.signal.aborted) return
      clearTimeout(guard)
      use.abort()
      putBack(player)
      outcome()
    }
    const end = () =>
      finish(() => {
        onEnd?.()
        resolve()
      })
    // The duration is known only once the clip has begun to arrive.
    const watch = () => {
      clearTimeout(guard)
      const duration = part ? part.to - part.from : player.duration
      const seconds = Number.isFinite(duration) ? duration : unknownDuration
      const limit = seconds * 1000 + patience
      guard = setTimeout(() => {
        console.warn(`Audio playback timed out after ${limit}ms`)
        end()
      }, limit)
    }
    const fail = () => {
      const { error } = player
      finish(() => {
        onBroken?.(error)
        reject(new Error('Audio playback failed'))
      })
    }

    const inUse = { signal: use.signal }
    signal?.addEventListener('abort', () => finish(resolve), inUse)
    player.addEventListener('durationchange', watch, inUse)
    player.addEventListener('playing', watch, inUse)
    player.addEventListener('ended', end, inUse)
    player.addEventListener('error', fail, inUse)
    if (part) {
      player.currentTime = part.from
      use.signal.addEventListener('abort', onPlaybackReached(player, part.to, end))
    }
    watch()
    player.play().then(
      () => {
        if (!use.signal.aborted) onStart?.()
      },
      (refusal: unknown) => {
        if (isAutoplayRefusal(refusal)) return finish(() => reject(refusal))
        // Some browsers refuse to start a broken clip before they report it.
        clearTimeout(guard)
        reject(refusal)
      },
    )
  })
}
