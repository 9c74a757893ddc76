import { useEffect, useState } from 'react'
import { useItemPlayer } from '@/learner/activity-kit/audio/itemPlayer'
import { useStableCallback } from '@/ui/action'
import type { TaskProgress } from './types'

const maxLockTime = 5000

/**
 * Plays the recording of a step once automatically, or reads the sentence aloud if there is no recording. The back
 * and next buttons are locked during the sound, for at most five seconds.
 */
export function useStepAudio(
  { id, sentence, sentence_play_audio: audioLanguage }: TaskProgress,
  isEnabled: boolean,
) {
  const player = useItemPlayer({ volume: 0.8 })
  const [hasPlayedLong, setPlayedLong] = useState(false)

  const play = useStableCallback(() => {
    if (!isEnabled) return
    if (!id) return console.log('Invalid progress provided to playAudio')
    if (!audioLanguage) return console.warn('No audio path available for progress:', id)
    const audio = { en: sentence?.audio, vi: sentence?.audio_vn }[audioLanguage]
    void player.play(audio, sentence?.name)
  })
  useEffect(() => play(), [play]) // runs once for each step, because each step has its own `key`

  const { isPlaying } = player
  useEffect(() => {
    setPlayedLong(false)
    if (!isPlaying) return
    const timer = setTimeout(() => setPlayedLong(true), maxLockTime)
    return () => clearTimeout(timer)
  }, [isPlaying])

  return { play, isPlaying, areStepButtonsLocked: isPlaying && !hasPlayedLong }
}
