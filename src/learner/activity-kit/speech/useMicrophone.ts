import { useEffect, useRef, useState } from 'react'
import { MicrophoneFailure, type Recording } from '@/platform/microphone'
import { preloadRecorder, startRecording } from '@/platform/recorder'
import { useStableCallback } from '@/ui/action'
import { useLatestRunCheck } from '@/ui/useLoaded'

interface RecordingOptions {
  /** Accepted MIME types, the preferred ones first. With an empty list, the browser chooses. */
  types: string[]
  /** Maximum length of the recording in milliseconds. */
  longest?: number
  /** Milliseconds of silence after speech that end the recording. */
  silence?: number
  /**
   * Called when the recording should end: because of its length, because of silence, because the client plays
   * a sound, which the microphone would record, or because the microphone was disconnected.
   */
  onShouldStop: () => void
}

const checkInterval = 100
/** Lower volume levels count as silence. */
const silenceThreshold = 15
const firstWordTimeout = 3000

function watchSilence(getLevel: () => number, maxSilence: number, onSilence: () => void) {
  const start = performance.now()
  const maxSilentChecks = Math.ceil(maxSilence / checkInterval)
  let hasSpoken = false
  let silentChecks = 0
  return setInterval(() => {
    try {
      if (getLevel() >= silenceThreshold) {
        hasSpoken = true
        silentChecks = 0
      } else if (hasSpoken) {
        silentChecks += 1
        if (silentChecks >= maxSilentChecks) onSilence()
      } else if (performance.now() - start > firstWordTimeout) onSilence()
    } catch (error) {
      console.error('[VAD] Error in checkSilence:', error)
    }
  }, checkInterval)
}

/**
 * Records one clip at a time. The microphone is released when the recording ends or is discarded, and on unmount. If
 * the learner allows the microphone only after that, it is released at once.
 */
export function useMicrophone() {
  const [isStarting, setStarting] = useState(false)
  const startRun = useLatestRunCheck()
  const recording = useRef<Recording>(undefined)
  const timers = useRef<ReturnType<typeof setTimeout>[]>([])
  const soundListener = useRef<AbortController>(undefined)

  const closeRecording = () => {
    startRun()
    setStarting(false)
    for (const timer of timers.current) clearInterval(timer)
    soundListener.current?.abort()
    const closed = recording.current
    recording.current = undefined
    return closed
  }
  const discard = () => closeRecording()?.discard()
  const discardOnUnmount = useStableCallback(discard)
  useEffect(() => {
    preloadRecorder()
    return discardOnUnmount
  }, [discardOnUnmount])

  return {
    /** True until the microphone is open, which can take more than a second. What the learner says before is lost. */
    isStarting,
    /** Returns the recorded MIME type, or null if the recording was discarded before the microphone opened. */
    async start({
      types,
      longest,
      silence,
      onShouldStop,
    }: RecordingOptions): Promise<string | null> {
      discard()
      setStarting(true)
      for (const audio of document.querySelectorAll('audio')) audio.pause()
      soundListener.current = new AbortController()
      // "play" events don't bubble, so listen in the capture phase.
      const untilClosed = { capture: true, signal: soundListener.current.signal }
      document.addEventListener('play', onShouldStop, untilClosed)
      const isLatestRun = startRun()
      const newRecording = await startRecording(types).catch((failure: unknown) => {
        if (!isLatestRun()) return
        discard()
        throw failure
      })
      if (!newRecording || !isLatestRun()) {
        newRecording?.discard()
        return null
      }
      recording.current = newRecording
      setStarting(false)
      void newRecording.ended?.then(() => {
        if (recording.current === newRecording) onShouldStop()
      })
      timers.current = longest ? [setTimeout(onShouldStop, longest)] : []
      if (silence && newRecording.level)
        timers.current.push(watchSilence(newRecording.level, silence, onShouldStop))
      return newRecording.type
    },
    isOpen: () => !!recording.current,
    /** Returns the recorded clip, or null if no recording was running. Rejects if there is no complete clip. */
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
