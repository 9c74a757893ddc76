import { type Stretch, watchFor } from '@/ui/stretch'

interface Options {
  onStart?: () => void
  /** Comes once, however the clip ends. */
  onEnd?: () => void
  /** The player reports that the clip is broken. */
  onBroken: (error: unknown) => void
  /** Ends the clip at once; nothing is called afterwards. */
  signal?: AbortSignal
  /** Where not the whole clip is to sound. */
  part?: Stretch
}

const patience = 3000
const unknownDuration = 5

/** Ends the sound for good, and the download with it. */
function silence(player: HTMLAudioElement) {
  player.pause()
  player.removeAttribute('src')
  player.load()
}

/** Plays a clip and resolves at its end. One that hangs counts as ended after a while. */
export function playToEnd(
  player: HTMLAudioElement,
  { onStart, onEnd, onBroken, signal, part }: Options,
): Promise<void> {
  return new Promise((resolve, reject) => {
    let isOver = false
    let guard: ReturnType<typeof setTimeout>
    const finish = (outcome: () => void) => {
      if (isOver) return
      isOver = true
      clearTimeout(guard)
      outcome()
    }
    const end = () => {
      onEnd?.()
      resolve()
    }
    const cutOff = () => {
      silence(player)
      finish(end)
    }
    // The duration is known only once the clip has begun to arrive.
    const watch = () => {
      clearTimeout(guard)
      if (isOver) return
      const duration = part ? part.to - part.from : player.duration
      const seconds = Number.isFinite(duration) ? duration : unknownDuration
      const limit = seconds * 1000 + patience
      guard = setTimeout(() => {
        console.warn(`Audio playback timed out after ${limit}ms`)
        cutOff()
      }, limit)
    }

    signal?.addEventListener('abort', () => {
      silence(player)
      finish(resolve)
    })
    player.addEventListener('durationchange', watch)
    player.addEventListener('playing', watch)
    player.addEventListener('ended', () => finish(end))
    if (part) {
      player.currentTime = part.from
      watchFor(player, part.to, cutOff)
    }
    // Some browsers refuse to start a broken clip before they report it.
    player.addEventListener('error', () => {
      if (signal?.aborted) return
      onBroken(player.error)
      finish(() => reject(new Error('Audio playback failed')))
    })
    watch()
    player.play().then(
      () => {
        if (!isOver) onStart?.()
      },
      (refusal: unknown) => finish(() => reject(refusal)),
    )
  })
}
