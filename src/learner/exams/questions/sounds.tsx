import { Pause, Play } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { PlayerBar } from '@/ui/PlayerBar'

/** Shows an audio player. Its labels use the interface language, unlike the exam around them. */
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
