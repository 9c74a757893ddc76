import { useEffect, useRef, useState } from 'react'
import { audioProxyUrl } from '@/api/media'
import { useItemPlayer } from '@/learner/activity-kit/audio/itemPlayer'
import { type SentenceSteps, soundOf } from '@/learner/activity-kit/sentences/exercise'
import type { ListeningExercise } from '@/learner/activity-kit/sentences/service'
import { sentenceText } from '@/learner/activity-kit/sentences/texts'
import { useStableCallback } from '@/ui/action'

const afterMove = 100

/**
 * The sound of the current sentence. It plays by itself after every move; the player bar plays it too,
 * and never both at once.
 */
export function useSentencePlayback(
  { sentence, visit }: SentenceSteps,
  exercise: ListeningExercise,
) {
  const sound = soundOf(sentence, exercise)
  const player = useItemPlayer({ volume: 1 })
  const bar = useRef<HTMLAudioElement>(null)
  const [isBarPlaying, setBarPlaying] = useState(false)
  const [speed, setSpeed] = useState(1)
  const isPlaying = player.isPlaying || isBarPlaying

  const pending = useRef<ReturnType<typeof setTimeout>>(undefined)
  const stop = useStableCallback(() => {
    clearTimeout(pending.current)
    bar.current?.pause()
    player.stop()
  })
  const play = useStableCallback(() => {
    stop()
    if (sound) void player.play(sound.path, sentenceText(sentence), { part: sound.part })
    else console.warn('No audio path available for subtitle')
  })
  useEffect(() => {
    pending.current = setTimeout(play, afterMove)
    return stop
  }, [visit, play, stop])

  return {
    isPlaying,
    play,
    stop,
    toggle: () => (isPlaying ? stop() : play()),
    speed,
    changeSpeed: () => setSpeed(speed === 1 ? 0.75 : 1),
    /** The properties of the player bar. */
    bar: {
      ref: bar,
      src: sound ? audioProxyUrl(sound.path) : '',
      part: sound?.part,
      speed,
      onPlay: () => {
        player.stop()
        setBarPlaying(true)
      },
      onPause: () => setBarPlaying(false),
      onEnded: () => setBarPlaying(false),
    },
  }
}
