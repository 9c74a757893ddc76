import { useEffect, useRef, useState } from 'react'
import { useStable } from '@/ui/action'
import { audioCache, isAutoplayRefusal } from './audioCache'

const longestStart = 10_000

interface PlayerOptions {
  /** From 0 to 1. */
  volume?: number
  /** Speak the text where the recording is missing or broken. */
  fallbackToSpeech?: boolean
}

/**
 * Plays the recordings of a page's items, one at a time: a new one ends the one before, and the last one
 * ends with the page. `isPlaying` holds until all is silent, also the speech that stands in for a recording.
 */
export function useItemPlayer({ volume = 0.8, fallbackToSpeech = true }: PlayerOptions = {}) {
  const [isPlaying, setPlaying] = useState(false)
  const current = useRef<AbortController>(undefined)

  const stop = useStable(() => {
    current.current?.abort()
    current.current = undefined
    setPlaying(false)
  })
  useEffect(() => stop, [stop])

  /** Settles once all is silent, for whatever reason. */
  const play = useStable((path: string | null | undefined, text?: string): Promise<void> => {
    stop()
    const playback = new AbortController()
    const { signal } = playback
    current.current = playback
    setPlaying(true)

    return new Promise((resolve) => {
      const finish = () => {
        clearTimeout(guard)
        if (current.current === playback) setPlaying(false)
        resolve()
      }
      const guard = setTimeout(() => {
        console.warn('Audio timeout - resetting isPlaying state')
        playback.abort()
      }, longestStart)
      signal.addEventListener('abort', finish)

      const speaks = fallbackToSpeech && !!text
      audioCache
        .playAudio(path, text, {
          volume,
          fallbackToSpeech,
          signal,
          onStart: () => clearTimeout(guard),
          onEnd: finish,
          onError: (error) => {
            if (!speaks || isAutoplayRefusal(error)) finish()
          },
        })
        // Without a recording the speech has ended here, or there was nothing to say.
        .then(() => {
          if (!path) finish()
        }, finish)
    })
  })

  return { isPlaying, play, stop }
}
