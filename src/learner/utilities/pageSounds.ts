import { useCallback, useEffect, useRef } from 'react'
import { audioCache } from '@/learner/activity-kit/audio/audioCache'

type PlayOptions = Omit<Parameters<typeof audioCache.playAudio>[2] & object, 'signal'>

/** Returns a function that plays a recording or speaks a text. Leaving the page stops all sounds. */
export function usePageSounds() {
  const pageAbort = useRef<AbortController>(undefined)
  useEffect(() => {
    const controller = new AbortController()
    pageAbort.current = controller
    return () => controller.abort()
  }, [])
  return useCallback(
    (recording: string | null | undefined, text: string, options?: PlayOptions) =>
      audioCache
        .playAudio(recording, text, { volume: 1, ...options, signal: pageAbort.current?.signal })
        .catch(() => {}), // playAudio has already logged the error
    [],
  )
}
