import { useEffect, useRef } from 'react'
import { MicrophoneFailure, type Recording } from '@/platform/microphone'
import { prepareRecording, startRecording } from '@/platform/recorder'
import { useStableCallback } from '@/ui/action'
import { useLatestRun } from '@/ui/useLoaded'

interface TakeOptions {
  /** Recording types, the best first; none for the browser's own. */
  types: string[]
  /** Longest take, in milliseconds. */
  longest?: number
  /** Silence after speech that ends the take, in milliseconds. */
  silence?: number
  /** The take has lasted long enough: end it now. */
  onLimit?: () => void
}

const checkPeriod = 100
/** Mean level below which a check counts as silent. */
const quietBelow = 15
const speechWithin = 3000

function watchSilence(level: () => number, silence: number, onLimit: () => void) {
  const start = performance.now()
  let hasSpoken = false
  let silentChecks = 0
  return setInterval(() => {
    try {
      if (level() >= quietBelow) {
        hasSpoken = true
        silentChecks = 0
      } else if (hasSpoken) {
        silentChecks += 1
        if (silentChecks >= Math.ceil(silence / checkPeriod)) onLimit()
      } else if (performance.now() - start > speechWithin) onLimit()
    } catch (error) {
      console.error('[VAD] Error in checkSilence:', error)
    }
  }, checkPeriod)
}

/**
 * The microphone of one screen, for one take at a time. It is released when the take ends or is dropped
 * and when the screen closes, also where the learner grants it only afterwards.
 */
export function useTake() {
  const begin = useLatestRun()
  const recording = useRef<Recording>(undefined)
  const timers = useRef<ReturnType<typeof setTimeout>[]>([])

  const release = () => {
    begin()
    for (const timer of timers.current) clearInterval(timer)
    const released = recording.current
    recording.current = undefined
    return released
  }
  const drop = () => release()?.discard()
  const dropAtClose = useStableCallback(drop)
  useEffect(() => {
    prepareRecording()
    return dropAtClose
  }, [dropAtClose])

  return {
    /** Gives the type that is recorded, or null when the take was dropped before the microphone opened. */
    async start({
      types,
      longest,
      silence,
      onLimit = () => {},
    }: TakeOptions): Promise<string | null> {
      drop()
      const counts = begin()
      const opened = await startRecording(types).catch((failure: unknown) => {
        if (counts()) throw failure
      })
      if (!opened || !counts()) {
        opened?.discard()
        return null
      }
      recording.current = opened
      timers.current = longest ? [setTimeout(onLimit, longest)] : []
      if (silence && opened.level) timers.current.push(watchSilence(opened.level, silence, onLimit))
      return opened.type
    },
    isOpen: () => !!recording.current,
    /** Gives what was recorded, or null where no take was open. */
    async stop(): Promise<Blob | null> {
      const ended = release()
      if (!ended) return null
      const clip = await ended.stop()
      if (!clip) throw new MicrophoneFailure('Không thu được âm thanh. Hãy thử lại!')
      return clip
    },
    drop,
  }
}
