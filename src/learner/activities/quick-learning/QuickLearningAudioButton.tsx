/*
 * Starts an item's recording half a second after the item appears, and draws the button that stops
 * or restarts it. The hook owns the player and the timer and returns one object, which the button
 * receives as `sound`, so the hook's caller can use the same controls for a shortcut.
 */
import { LoaderCircle, Square, Volume2 } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { useItemPlayer } from '@/learner/activity-kit/audio/itemPlayer'
import { useStableCallback } from '@/ui/action'
import { IconButton } from '@/ui/Button'
import { getStoragePath } from './cloze'

const autoplayDelay = 500

/** Plays the recording of an item once automatically. `toggle` stops the playback, or starts it again. */
export function useAutoplayedSound(audioUrl: string | null) {
  const { isPlaying, isLoading, play, stop } = useItemPlayer({
    volume: 1,
    fallbackToSpeech: false,
  })
  const autoplayTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const stopSound = useStableCallback(() => {
    clearTimeout(autoplayTimer.current)
    stop()
  })
  const startSound = useStableCallback(() => {
    if (audioUrl) void play(getStoragePath(audioUrl), undefined, { url: audioUrl })
  })
  const toggle = () => {
    // Stop first, even before playback: this cancels a pending automatic start, so an early press
    // doesn't start the sound twice. `isPlaying` still holds the last render's value, so a press
    // during playback only stops.
    stopSound()
    if (!isPlaying) startSound()
  }
  useEffect(() => {
    autoplayTimer.current = setTimeout(startSound, autoplayDelay)
    return stopSound
  }, [startSound, stopSound])
  return { isPlaying, isLoading, isMissing: !audioUrl, toggle, stop: stopSound }
}

export function QuickLearningAudioButton({
  sound: { isPlaying, isLoading, isMissing, toggle },
}: {
  sound: ReturnType<typeof useAutoplayedSound>
}) {
  const { t } = useTranslation()
  return (
    <IconButton
      icon={isLoading ? LoaderCircle : isPlaying ? Square : Volume2}
      label={t('standardPages:interactive.tapToHear')}
      disabled={isMissing}
      className="size-14 bg-orange-100 text-link hover:bg-orange-200"
      iconClass={`size-6 ${isLoading ? 'animate-spin' : isPlaying ? 'fill-current' : ''}`}
      onClick={toggle}
    />
  )
}
