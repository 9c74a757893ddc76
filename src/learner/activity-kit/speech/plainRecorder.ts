import { useEffect, useState } from 'react'
import { microphoneMessage } from '@/platform/microphone'
import { useAction } from '@/ui/action'
import { useObjectUrl } from '@/ui/useObjectUrl'
import { useTake } from './take'

/**
 * Records until the learner stops, in the browser's own format, and has nothing scored. A finished take
 * stays until the next one is finished. `onFailure` tells the learner why there is none; where the microphone
 * can't be had, `refused` is the page's own text for it.
 */
export function usePlainRecorder(onFailure: (text: string) => void, refused?: string) {
  const take = useTake()
  const [isRecording, setRecording] = useState(false)
  const [seconds, setSeconds] = useState(0)
  const [clip, setClip] = useState<Blob | null>(null)
  const address = useObjectUrl(clip)

  useEffect(() => {
    if (!isRecording) return
    const timer = setInterval(() => setSeconds((passed) => passed + 1), 1000)
    return () => clearInterval(timer)
  }, [isRecording])

  const fail = (error: unknown, text = microphoneMessage(error)) => {
    console.error('Error accessing microphone:', error)
    onFailure(text)
  }
  const [start] = useAction(async () => {
    try {
      const type = await take.start({ types: [] })
      if (type === null) return
      setSeconds(0)
      setRecording(true)
    } catch (error) {
      fail(error, refused)
    }
  })
  /** Gives the finished take, if anything was recorded. */
  const stop = async (): Promise<Blob | null> => {
    setRecording(false)
    try {
      const recorded = await take.stop()
      if (recorded) setClip(recorded)
      return recorded
    } catch (error) {
      fail(error)
      return null
    }
  }
  /** Ends the take under way and forgets it. */
  const drop = () => {
    setRecording(false)
    take.drop()
  }

  return { isRecording, seconds, clip, address, start, stop, drop }
}
