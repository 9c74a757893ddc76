import { useEffect, useRef, useState } from 'react'
import { audioProxyUrl } from '@/api/media'
import { useItemPlayer } from '@/learner/activity-kit/audio/itemPlayer'
import { type ExerciseProgress, getSentenceAudio } from '@/learner/activity-kit/sentences/exercise'
import type { ListeningExercise } from '@/learner/activity-kit/sentences/service'
import { sentenceText } from '@/learner/activity-kit/sentences/texts'
import { useStableCallback } from '@/ui/action'

const autoplayDelay = 100

/**
 * Plays the recording of a sentence when the sentence is selected, and again on request, at the volume of the player
 * bar. The bar uses a separate audio element, so this hook stops one player before the other starts.
 */
export function useSentencePlayback(
  { sentence, visitNumber }: ExerciseProgress,
  exercise: ListeningExercise,
) {
  const sound = getSentenceAudio(sentence, exercise)
  const [speed, setSpeed] = useState(1)
  const [volume, setVolume] = useState(1)
  const player = useItemPlayer({ volume, speed })
  const barAudio = useRef<HTMLAudioElement>(null)
  const [isBarPlaying, setBarPlaying] = useState(false)
  const isPlaying = player.isPlaying || isBarPlaying

  const autoplayTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const stop = useStableCallback(() => {
    clearTimeout(autoplayTimer.current)
    barAudio.current?.pause()
    player.stop()
  })
  const play = useStableCallback(() => {
    stop()
    if (sound) void player.play(sound.path, sentenceText(sentence), { part: sound.part })
    else console.warn('No audio path available for subtitle')
  })
  useEffect(() => {
    autoplayTimer.current = setTimeout(play, autoplayDelay)
    return stop
  }, [visitNumber, play, stop])

  return {
    isPlaying,
    play,
    stop,
    toggle: () => (isPlaying ? stop() : play()),
    speed,
    changeSpeed: () => setSpeed(speed === 1 ? 0.75 : 1),
    playerBarProps: {
      ref: barAudio,
      src: sound ? audioProxyUrl(sound.path) : '',
      part: sound?.part,
      speed,
      onPlay: () => {
        player.stop()
        setBarPlaying(true)
      },
      onPause: () => setBarPlaying(false),
      onEnded: () => setBarPlaying(false),
      onVolumeChange: setVolume,
    },
  }
}
