import { useEffect, useRef, useState } from 'react'
import { useStableCallback } from '@/ui/action'
import type { TimeRange } from '@/ui/timeRange'
import { audioCache } from './audioCache'
import { announceSound, isAutoplayRefusal } from './players'

interface PlayerOptions {
  /** From 0 to 1. A change also affects the recording that is playing. */
  volume?: number
  /** Milliseconds to wait for a sound to start, or for more of it to load. */
  startTimeout?: number
  /** Reads the text aloud if the recording is missing or broken. */
  fallbackToSpeech?: boolean
  /** Speed of recordings; 1 is normal. A change also affects the recording that is playing. */
  speed?: number
  /** Speed of the speech; 1 is normal. */
  speechRate?: number
}

interface PlayOptions {
  /** Replaces the player's volume for this recording. */
  volume?: number
  /** Milliseconds to wait before the sound. `isPlaying` is already true then, so that recording stays disabled. */
  pause?: number
  /** Plays only this part of the recording. */
  part?: TimeRange
  /** Plays from this URL if the recording isn't cached. */
  url?: string
}

/**
 * Plays one recording at a time. A new recording stops the previous one, and unmounting stops the last one.
 * `isPlaying` is true until the recording, or the speech that replaces it, has ended. `isLoading` is true until the
 * sound starts.
 */
export function useItemPlayer({
  volume = 0.8,
  startTimeout = 10_000,
  fallbackToSpeech = true,
  speed = 1,
  speechRate,
}: PlayerOptions = {}) {
  const [stage, setStage] = useState<'silent' | 'loading' | 'sounding'>('silent')
  const currentPlayback = useRef<AbortController>(undefined)
  const getSpeed = useStableCallback(() => speed)
  const getVolume = useStableCallback(() => volume)

  const stop = useStableCallback(() => {
    currentPlayback.current?.abort()
    currentPlayback.current = undefined
    setStage('silent')
  })
  useEffect(() => stop, [stop])

  /** Resolves when the sound has ended, was stopped or has failed. */
  const play = useStableCallback(
    (
      path: string | null | undefined,
      text?: string,
      { volume: ownVolume, pause = 0, part, url }: PlayOptions = {},
    ): Promise<void> => {
      stop()
      announceSound()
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
        let hasStarted = false
        const restartTimeout = () => {
          clearTimeout(timer)
          if (hasStarted) return
          timer = setTimeout(() => {
            console.warn('Audio timeout - resetting isPlaying state')
            playback.abort()
          }, startTimeout)
        }
        const startPlayback = () => {
          restartTimeout()
          audioCache
            .playAudio(path, text, {
              getVolume: () => ownVolume ?? getVolume(),
              rate: speechRate,
              fallbackToSpeech,
              signal,
              part,
              url,
              getSpeed,
              onStart: () => {
                hasStarted = true
                clearTimeout(timer)
                setStage('sounding')
              },
              onProgress: restartTimeout,
              onEnd: finish,
              onError: (error) => {
                if (!hasSpeechFallback || isAutoplayRefusal(error)) finish()
              },
            })
            // Without a recording, `playAudio` resolves when the speech has ended.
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
