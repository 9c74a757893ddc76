import { useEffect, useRef, useState } from 'react'
import { useStable } from '@/ui/action'
import { audioCache, isAutoplayRefusal } from './audioCache'

interface PlayerOptions {
  /** From 0 to 1, where `play` doesn't say it. */
  volume?: number
  /** Milliseconds after which a sound that hasn't begun is given up. */
  longestStart?: number
  /** Speak the text where the recording is missing or broken. */
  fallbackToSpeech?: boolean
}

/**
 * Plays the recordings of a page's items, one at a time: a new one ends the one before, and the last one
 * ends with the page. `isPlaying` holds until all is silent, also the speech that stands in for a recording;
 * `isLoading` holds from the press to the first sound.
 */
export function useItemPlayer({
  volume: usualVolume = 0.8,
  longestStart = 10_000,
  fallbackToSpeech = true,
}: PlayerOptions = {}) {
  const [stage, setStage] = useState<'silent' | 'loading' | 'sounding'>('silent')
  const current = useRef<AbortController>(undefined)

  const stop = useStable(() => {
    current.current?.abort()
    current.current = undefined
    setStage('silent')
  })
  useEffect(() => stop, [stop])

  /** Settles once all is silent, for whatever reason. */
  const play = useStable(
    (path: string | null | undefined, text?: string, volume?: number): Promise<void> => {
      stop()
      const playback = new AbortController()
      const { signal } = playback
      current.current = playback
      setStage('loading')

      return new Promise((resolve) => {
        const finish = () => {
          clearTimeout(guard)
          if (current.current === playback) setStage('silent')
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
            volume: volume ?? usualVolume,
            fallbackToSpeech,
            signal,
            onStart: () => {
              clearTimeout(guard)
              setStage('sounding')
            },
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
    },
  )

  return { isPlaying: stage !== 'silent', isLoading: stage === 'loading', play, stop }
}
