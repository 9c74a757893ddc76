import { useEffect, useRef, useState } from 'react'
import { useStableCallback } from '@/ui/action'
import type { TimeRange } from '@/ui/timeRange'
import { audioCache } from './audioCache'
import { isAutoplayRefusal } from './players'

interface PlayerOptions {
  /** From 0 to 1, where `play` doesn't say it. */
  volume?: number
  /** Milliseconds after which a sound that hasn't begun is given up. */
  longestStart?: number
  /** Speak the text where the recording is missing or broken. */
  fallbackToSpeech?: boolean
  /** How fast the text is spoken; 1 is the voice's own rate. */
  speechRate?: number
}

interface PlayOptions {
  volume?: number
  /** Milliseconds of silence before the sound. They count as playing already, so that nobody records into it. */
  pause?: number
  /** Where not the whole recording is to sound. */
  part?: TimeRange
}

/**
 * Plays the recordings of a page's items, one at a time: a new one ends the one before, and the last one
 * ends with the page. `isPlaying` holds until all is silent, also the speech that stands in for a recording;
 * `isLoading` holds from the press to the first sound.
 */
export function useItemPlayer({
  volume: defaultVolume = 0.8,
  longestStart = 10_000,
  fallbackToSpeech = true,
  speechRate,
}: PlayerOptions = {}) {
  const [stage, setStage] = useState<'silent' | 'loading' | 'sounding'>('silent')
  const currentPlayback = useRef<AbortController>(undefined)

  const stop = useStableCallback(() => {
    currentPlayback.current?.abort()
    currentPlayback.current = undefined
    setStage('silent')
  })
  useEffect(() => stop, [stop])

  /** Settles once all is silent, for whatever reason. */
  const play = useStableCallback(
    (
      path: string | null | undefined,
      text?: string,
      { volume = defaultVolume, pause = 0, part }: PlayOptions = {},
    ): Promise<void> => {
      stop()
      const playback = new AbortController()
      const { signal } = playback
      currentPlayback.current = playback
      setStage('loading')

      return new Promise((resolve) => {
        let timer: ReturnType<typeof setTimeout>
        const finish = () => {
          clearTimeout(timer)
          if (currentPlayback.current === playback) setStage('silent')
          resolve()
        }
        signal.addEventListener('abort', finish)

        const hasSpeechFallback = fallbackToSpeech && !!text
        const startPlayback = () => {
          timer = setTimeout(() => {
            console.warn('Audio timeout - resetting isPlaying state')
            playback.abort()
          }, longestStart)
          audioCache
            .playAudio(path, text, {
              volume,
              rate: speechRate,
              fallbackToSpeech,
              signal,
              part,
              onStart: () => {
                clearTimeout(timer)
                setStage('sounding')
              },
              onEnd: finish,
              onError: (error) => {
                if (!hasSpeechFallback || isAutoplayRefusal(error)) finish()
              },
            })
            // Without a recording the speech has ended here, or there was nothing to say.
            .then(() => {
              if (!path) finish()
            }, finish)
        }
        if (pause) timer = setTimeout(startPlayback, pause)
        else startPlayback()
      })
    },
  )

  return { isPlaying: stage !== 'silent', isLoading: stage === 'loading', play, stop }
}
