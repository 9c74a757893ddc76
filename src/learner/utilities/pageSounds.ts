import { useCallback, useEffect, useRef } from 'react'
import { audioCache } from '@/learner/activity-kit/audio/audioCache'

type PlayOptions = Omit<Parameters<typeof audioCache.playAudio>[2] & object, 'signal'>

/** Plays recordings and speaks texts. They may sound together, and all end with the page. */
export function usePageSounds() {
  const leaving = useRef<AbortController>(undefined)
  useEffect(() => {
    const page = new AbortController()
    leaving.current = page
    return () => page.abort()
  }, [])
  return useCallback(
    (recording: string | null | undefined, text: string, options?: PlayOptions) =>
      audioCache
        .playAudio(recording, text, { volume: 1, ...options, signal: leaving.current?.signal })
        .catch(() => {}), // it has logged its failure
    [],
  )
}
