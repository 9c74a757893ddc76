import { useEffect, useState } from 'react'
import { useAction } from '@/ui/action'
import { useFileAddress } from '@/ui/fileAddress'
import { useTake } from './take'

/**
 * Records until the learner stops, in the browser's own format, and has nothing scored. A finished take
 * stays until the next one is finished. `onFailure` tells the learner that the microphone can't be had.
 */
export function usePlainRecorder(onFailure: (failure: unknown) => void) {
  const take = useTake()
  const [isRecording, setRecording] = useState(false)
  const [seconds, setSeconds] = useState(0)
  const [clip, setClip] = useState<Blob | null>(null)
  const address = useFileAddress(clip)

  useEffect(() => {
    if (!isRecording) return
    const timer = setInterval(() => setSeconds((passed) => passed + 1), 1000)
    return () => clearInterval(timer)
  }, [isRecording])

  const fail = (error: unknown) => {
    console.error('Error accessing microphone:', error)
    onFailure(error)
  }
  const [start] = useAction(async () => {
    try {
      const type = await take.start({ types: [] })
      if (type === null) return
      setSeconds(0)
      setRecording(true)
    } catch (error) {
      fail(error)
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
