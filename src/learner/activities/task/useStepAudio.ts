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
  { id, sentence, sentence_play_audio }: TaskProgress,
  isEnabled: boolean,
) {
  const player = useItemPlayer({ volume: 0.8 })
  const [isLockExpired, setLockExpired] = useState(false)

  const play = useStableCallback(() => {
    if (!isEnabled) return
    if (!id) return console.log('Invalid progress provided to playAudio')
    if (!sentence_play_audio) return console.warn('No audio path available for progress:', id)
    const audio = { en: sentence?.audio, vi: sentence?.audio_vn }[sentence_play_audio]
    void player.play(audio, sentence?.name)
  })
  useEffect(() => play(), [play]) // once, because each step mounts anew

  const { isPlaying } = player
  useEffect(() => {
    setLockExpired(false)
    if (!isPlaying) return
    const timer = setTimeout(() => setLockExpired(true), maxLockTime)
    return () => clearTimeout(timer)
  }, [isPlaying])

  return { play, isPlaying, areStepButtonsLocked: isPlaying && !isLockExpired }
}
