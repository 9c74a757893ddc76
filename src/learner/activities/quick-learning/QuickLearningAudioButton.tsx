import { LoaderCircle, Square, Volume2 } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { useItemPlayer } from '@/learner/activity-kit/audio/itemPlayer'
import { useStableCallback } from '@/ui/action'
import { IconButton } from '@/ui/Button'
import { storedPath } from './cloze'

const untilSound = 500

/** The sound of one item, which plays once by itself; its button and its key start and stop it. */
export function useItemSound(audioUrl: string | null) {
  const { isPlaying, isLoading, play, stop } = useItemPlayer({
    volume: 1,
    fallbackToSpeech: false,
  })
  const due = useRef<ReturnType<typeof setTimeout>>(undefined)
  const silence = useStableCallback(() => {
    clearTimeout(due.current)
    stop()
  })
  const toggle = useStableCallback(() => {
    silence()
    if (!isPlaying && audioUrl) void play(storedPath(audioUrl))
  })
  useEffect(() => {
    due.current = setTimeout(toggle, untilSound)
    return silence
  }, [toggle, silence])
  return { isPlaying, isLoading, isMissing: !audioUrl, toggle, stop: silence }
}

export function QuickLearningAudioButton({
  sound: { isPlaying, isLoading, isMissing, toggle },
}: {
  sound: ReturnType<typeof useItemSound>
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
