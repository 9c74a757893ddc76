import { useEffect, useState } from 'react'
import { useItemPlayer } from '@/learner/activity-kit/audio/itemPlayer'
import { useStableCallback } from '@/ui/action'
import type { TaskProgress } from './types'

const longestLock = 5000

/**
 * The sound of a step: plays once by itself; a sentence without a recording is read out. The way on is locked while
 * it plays, but not for long.
 */
export function useStepAudio({ id, sentence, sentence_play_audio }: TaskProgress, isUsed: boolean) {
  const player = useItemPlayer({ volume: 0.8 })
  const [isOverdue, setOverdue] = useState(false)

  const play = useStableCallback(() => {
    if (!isUsed) return
    if (!id) return console.log('Invalid progress provided to playAudio')
    if (!sentence_play_audio) return console.warn('No audio path available for progress:', id)
    const audio = { en: sentence?.audio, vi: sentence?.audio_vn }[sentence_play_audio]
    void player.play(audio, sentence?.name)
  })
  useEffect(() => play(), [play])

  const { isPlaying } = player
  useEffect(() => {
    setOverdue(false)
    if (!isPlaying) return
    const timer = setTimeout(() => setOverdue(true), longestLock)
    return () => clearTimeout(timer)
  }, [isPlaying])

  return { play, isPlaying, isLocked: isPlaying && !isOverdue }
}
