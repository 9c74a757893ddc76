import { useEffect, useRef } from 'react'
import { MicrophoneFailure, type Recording } from '@/platform/microphone'
import { prepareRecording, startRecording } from '@/platform/recorder'
import { useStableCallback } from '@/ui/action'
import { useLatestRun } from '@/ui/useLoaded'

interface RecordingOptions {
  /** Recording types, the best first; none for the browser's own. */
  types: string[]
  /** Longest take, in milliseconds. */
  longest?: number
  /** Silence after speech that ends the take, in milliseconds. */
  silence?: number
  /** The take has lasted long enough: end it now. */
  onLimit?: () => void
}

const checkInterval = 100
/** Mean level below which a check counts as silent. */
const silenceThreshold = 15
const speechTimeout = 3000

function watchSilence(getLevel: () => number, longestSilence: number, onLimit: () => void) {
  const start = performance.now()
  let hasSpoken = false
  let silentChecks = 0
  return setInterval(() => {
    try {
      if (getLevel() >= silenceThreshold) {
        hasSpoken = true
        silentChecks = 0
      } else if (hasSpoken) {
        silentChecks += 1
        if (silentChecks >= Math.ceil(longestSilence / checkInterval)) onLimit()
      } else if (performance.now() - start > speechTimeout) onLimit()
    } catch (error) {
      console.error('[VAD] Error in checkSilence:', error)
    }
  }, checkInterval)
}

/**
 * The microphone of one screen, for one take at a time. It is released when the take ends or is dropped
 * and when the screen closes, also where the learner grants it only afterwards.
 */
export function useMicrophone() {
  const startRun = useLatestRun()
  const recording = useRef<Recording>(undefined)
  const timers = useRef<ReturnType<typeof setTimeout>[]>([])

  const closeRecording = () => {
    startRun()
    for (const timer of timers.current) clearInterval(timer)
    const closed = recording.current
    recording.current = undefined
    return closed
  }
  const discard = () => closeRecording()?.discard()
  const discardOnUnmount = useStableCallback(discard)
  useEffect(() => {
    prepareRecording()
    return discardOnUnmount
  }, [discardOnUnmount])

  return {
    /** Gives the type that is recorded, or null when the take was dropped before the microphone opened. */
    async start({
      types,
      longest,
      silence,
      onLimit = () => {},
    }: RecordingOptions): Promise<string | null> {
      discard()
      const isLatestRun = startRun()
      const newRecording = await startRecording(types).catch((failure: unknown) => {
        if (isLatestRun()) throw failure
      })
      if (!newRecording || !isLatestRun()) {
        newRecording?.discard()
        return null
      }
      recording.current = newRecording
      timers.current = longest ? [setTimeout(onLimit, longest)] : []
      if (silence && newRecording.level)
        timers.current.push(watchSilence(newRecording.level, silence, onLimit))
      return newRecording.type
    },
    isOpen: () => !!recording.current,
    /** Gives what was recorded, or null where no take was open. */
    async stop(): Promise<Blob | null> {
      const finished = closeRecording()
      if (!finished) return null
      const clip = await finished.stop()
      if (!clip) throw new MicrophoneFailure('Không thu được âm thanh. Hãy thử lại!')
      return clip
    },
    discard,
  }
}
