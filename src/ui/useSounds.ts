import { useEffect, useRef, useState } from 'react'
import { useStableCallback } from './action'
import { type TimeRange, callAtTime } from './timeRange'

/**
 * Plays recordings without visible controls. `play` lets several recordings play at once.
 * `playAlone` stops the others first. `toggle` does the same, and a second call stops the
 * recording. All recordings stop when the component unmounts.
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
    callAtTime(sound, to, finish)
    sound.play().catch((failure: unknown) => {
      // Don't report a failure if the recording was already stopped.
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
    /** The address of the recording that was started by `playAlone` or `toggle`. */
    current,
    playAlone,
    toggle: (address: string, range?: Partial<TimeRange>) =>
      current === address ? stop() : playAlone(address, range),
  }
}
