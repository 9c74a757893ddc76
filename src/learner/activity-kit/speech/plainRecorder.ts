import { useEffect, useState } from 'react'
import { microphoneErrorMessage } from '@/platform/microphone'
import { useAction } from '@/ui/action'
import { useObjectUrl } from '@/ui/useObjectUrl'
import { useMicrophone } from './useMicrophone'

/**
 * Records until the learner stops, without scoring. `clip` keeps the last finished recording. `onFailure` receives an
 * error message for the learner, which is `refusalText` if the microphone can't be used.
 */
export function usePlainRecorder(onFailure: (text: string) => void, refusalText?: string) {
  const microphone = useMicrophone()
  const [isRecording, setRecording] = useState(false)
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
  /** Stops and discards the current recording. */
  const drop = () => {
    setRecording(false)
    microphone.discard()
  }
  const [start] = useAction(async () => {
    try {
      const type = await microphone.start({
        types: [],
        onDisconnect(failure) {
          setRecording(false)
          reportFailure(failure, refusalText)
        },
      })
      if (type === null) return
      setSeconds(0)
      setRecording(true)
    } catch (error) {
      reportFailure(error, refusalText)
    }
  })
  /** Returns the recorded clip, or null if nothing was recorded. */
  const stop = async (): Promise<Blob | null> => {
    setRecording(false)
    try {
      const recorded = await microphone.stop()
      if (recorded) setClip(recorded)
      return recorded
    } catch (error) {
      reportFailure(error)
      return null
    }
  }

  return { isRecording, seconds, clip, address, start, stop, drop }
}
