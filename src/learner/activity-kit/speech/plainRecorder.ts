import { useEffect, useRef, useState } from 'react'
import { microphoneErrorMessage } from '@/platform/microphone'
import { useAction, useStableCallback } from '@/ui/action'
import { useObjectUrl } from '@/ui/useObjectUrl'
import { useMicrophone } from './useMicrophone'

interface Options {
  /** Called with each finished recording. */
  onClip?: (clip: Blob) => void
  /** Called with an error message for the learner. */
  onFailure: (text: string) => void
  /** The message if the microphone can't be used. */
  refusalText?: string
}

/**
 * Records until the learner stops or plays a sound, without scoring. `clip` keeps the last finished recording.
 */
export function usePlainRecorder({ onClip, onFailure, refusalText }: Options) {
  const microphone = useMicrophone()
  const [isRecording, setRecording] = useState(false)
  const [isEnding, setEnding] = useState(false)
  const [seconds, setSeconds] = useState(0)
  const [clip, setClip] = useState<Blob | null>(null)
  const address = useObjectUrl(clip)

  useEffect(() => {
    if (!isRecording) return
    const timer = setInterval(() => setSeconds((passed) => passed + 1), 1000)
    return () => clearInterval(timer)
  }, [isRecording])

  const reportFailure = (error: unknown, text = microphoneErrorMessage(error)) => {
    console.error('Error accessing microphone:', error)
    onFailure(text)
  }
  const endRecording = async () => {
    setRecording(false)
    setEnding(true)
    try {
      const recorded = await microphone.stop()
      if (!recorded) return
      setClip(recorded)
      onClip?.(recorded)
    } catch (error) {
      reportFailure(error)
    } finally {
      setEnding(false)
    }
  }
  const lastEnd = useRef<Promise<unknown>>(undefined)
  /** Resolves after `onClip`, also if the recording was already ending, which takes a moment on phones. */
  const stop = useStableCallback(() => {
    lastEnd.current = Promise.all([lastEnd.current, endRecording()])
    return lastEnd.current
  })
  const [start] = useAction(async () => {
    try {
      const type = await microphone.start({
        types: [],
        onShouldStop: () => void stop(),
      })
      if (type === null) return
      setSeconds(0)
      setRecording(true)
    } catch (error) {
      reportFailure(error, refusalText)
    }
  })

  return {
    isRecording,
    /** True from the end of a recording until `onClip` has received it. Until then, don't send the previous one. */
    isEnding,
    seconds,
    clip,
    address,
    start,
    stop,
  }
}
