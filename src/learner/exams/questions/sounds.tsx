import { Pause, Play } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useStable } from '@/ui/action'
import { PlayerBar, playOn } from '@/ui/PlayerBar'
import { toast } from '@/ui/toast'

/** A recording with its player, whose labels follow the interface language. */
export function Sound({ src, label }: { src: string; label?: string }) {
  const { i18n } = useTranslation()
  return (
    <div className="space-y-1">
      {label && <p className="font-medium">{label}</p>}
      <div lang={i18n.language}>
        <PlayerBar src={src} />
      </div>
    </div>
  )
}

/** The sounds behind a question's play buttons. One sounds at a time, and none outlives the question. */
export function useClips() {
  const { t } = useTranslation()
  const current = useRef<{ player: HTMLAudioElement; address: string }>(undefined)
  const [playing, setPlaying] = useState<string | null>(null)

  const stop = useStable(() => current.current?.player.pause())
  useEffect(() => stop, [stop])

  const play = (address: string) => {
    stop()
    const player = new Audio(address)
    current.current = { player, address }
    const follow = (event: string, isPlaying: boolean) =>
      player.addEventListener(event, () => {
        if (current.current?.player === player) setPlaying(isPlaying ? address : null)
      })
    follow('play', true)
    follow('pause', false)
    follow('ended', false)
    follow('error', false)
    player.addEventListener('error', () => toast.error(t('common:player.failed')))
    playOn(player)
  }
  return {
    playing,
    /** From the start. */
    play,
    /** Pauses, or goes on from there. */
    toggle(address: string) {
      const last = current.current
      if (playing === address) stop()
      else if (last?.address === address) playOn(last.player)
      else play(address)
    },
  }
}

interface PlayButtonProps {
  isPlaying: boolean
  label: string
  isLarge?: boolean
  onClick: () => void
}

export function PlayButton({ isPlaying, label, isLarge, onClick }: PlayButtonProps) {
  const Icon = isPlaying ? Pause : Play
  return (
    <button
      type="button"
      aria-label={label}
      title={label}
      aria-pressed={isPlaying}
      onClick={onClick}
      className={`inline-flex shrink-0 items-center justify-center rounded-full transition-colors ${isPlaying ? 'bg-blue-700 text-white' : 'bg-blue-100 text-blue-800 hover:bg-blue-200'} ${isLarge ? 'size-20' : 'size-11'}`}
    >
      <Icon aria-hidden className={isLarge ? 'size-9' : 'size-5'} />
    </button>
  )
}
