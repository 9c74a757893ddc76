import { useEffect, useRef, useState } from 'react'
import { useStableCallback } from './action'
import { type TimeRange, onPlaybackReached } from './timeRange'

/**
 * Plays recordings without a player of their own: `play` each press for itself, `playAlone` one at a time,
 * `toggle` too, where a second press stops it. All of them end with their screen.
 */
export function useSounds(onFailure: (failure: unknown) => void = () => {}) {
  const playing = useRef(new Set<HTMLAudioElement>())
  const [current, setCurrent] = useState<string | null>(null)
  const reportFailure = useStableCallback(onFailure)

  const endSound = (sound: HTMLAudioElement) => {
    sound.pause()
    playing.current.delete(sound)
  }
  const stop = () => {
    for (const sound of playing.current) endSound(sound)
    setCurrent(null)
  }
  useEffect(() => {
    const sounds = playing.current
    return () => {
      for (const sound of sounds) sound.pause()
      sounds.clear()
    }
  }, [])

  const play = (address: string, { from = 0, to = Infinity }: Partial<TimeRange> = {}) => {
    const sound = new Audio(address)
    const finish = () => {
      if (!playing.current.has(sound)) return
      endSound(sound)
      setCurrent((currentAddress) => (currentAddress === address ? null : currentAddress))
    }
    playing.current.add(sound)
    if (from) sound.currentTime = from
    sound.addEventListener('ended', finish)
    onPlaybackReached(sound, to, finish)
    sound.play().catch((failure: unknown) => {
      // Whoever stopped it, or left, needs no message.
      if (!playing.current.has(sound)) return
      finish()
      reportFailure(failure)
    })
  }

  const playAlone = (address: string, range?: Partial<TimeRange>) => {
    stop()
    setCurrent(address)
    play(address, range)
  }

  return {
    play,
    stop,
    /** The address that plays alone now. */
    current,
    playAlone,
    toggle: (address: string, range?: Partial<TimeRange>) =>
      current === address ? stop() : playAlone(address, range),
  }
}
