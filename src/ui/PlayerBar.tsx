import { Pause, Play, RotateCcw, RotateCw, Volume2, VolumeX } from 'lucide-react'
import {
  type ComponentProps,
  type KeyboardEvent,
  type Ref,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { useTranslation } from '@/i18n'
import { applyVolume } from './applyVolume'
import { IconButton } from './Button'
import { formatClock } from './formatClock'
import { type TimeRange, callAtTime } from './timeRange'
import { toast } from './toast'

interface PlayerBarProps extends Pick<ComponentProps<'audio'>, 'onPlay' | 'onEnded' | 'onError'> {
  /** Empty if there is nothing to play. */
  src: string
  /** The audio element, for pages that control the playback themselves. */
  ref?: Ref<HTMLAudioElement>
  /** Limits the player to a part of the recording. */
  part?: TimeRange
  speed?: number
  /**
   * Shows buttons that jump back and forward by this many seconds. The arrow keys jump by the same
   * number of seconds.
   */
  jumps?: { back: number; forward: number }
  /** Also called when the source changes during playback. */
  onPause?: () => void
  onTimeUpdate?: (seconds: number) => void
  /** Receives the chosen volume, from 0 to 1. */
  onVolumeChange?: (volume: number) => void
  className?: string
}

const sliderClass = 'h-6 min-w-0 grow accent-brand-strong disabled:opacity-55'
const defaultJumps = { back: 1, forward: 1 }

/** Continues playback. If the recording failed to load, it is loaded again first. */
export function resumePlayback(player: HTMLAudioElement) {
  if (player.error) {
    const { currentTime } = player
    player.load()
    player.currentTime = currentTime
  }
  player.play().catch((error: unknown) => console.error('Error playing audio:', error))
}

/** Plays a recording, with a position slider, a volume control and optional jump buttons. */
export function PlayerBar({
  src,
  ref,
  part,
  speed = 1,
  jumps,
  onPlay,
  onPause,
  onTimeUpdate,
  onVolumeChange,
  onError,
  className = '',
  ...events
}: PlayerBarProps) {
  const { t } = useTranslation()
  const audio = useRef<HTMLAudioElement>(null)
  useImperativeHandle(ref, () => audio.current!, [])
  const [isPlaying, setPlaying] = useState(false)
  const [time, setTime] = useState(0)
  const [duration, setDuration] = useState(0)
  const [volume, setVolume] = useState(1)
  const { from = 0, to = Infinity } = part ?? {}
  const playableSeconds = Math.max(0, Math.min(to, duration) - from)
  const elapsedSeconds = Math.max(0, time - from)
  // Show at least one second: many recorded words are shorter, and "0:00" would look like an empty
  // recording.
  const durationText = formatClock(playableSeconds && Math.max(1, playableSeconds))
  const playLabel = t(isPlaying ? 'common:player.pause' : 'common:player.play')

  useEffect(() => {
    // The browser resets `playbackRate` to the default rate when the source changes.
    audio.current!.defaultPlaybackRate = speed
    audio.current!.playbackRate = speed
  }, [speed])

  useEffect(() => {
    if (to === Infinity) return
    const player = audio.current!
    player.currentTime = from
    return callAtTime(player, to, () => {
      player.pause()
      player.currentTime = from
    })
  }, [src, from, to])

  const togglePlayback = () => {
    const player = audio.current!
    if (player.paused) resumePlayback(player)
    else player.pause()
  }
  const seekTo = (seconds: number) => {
    audio.current!.currentTime = from + Math.min(Math.max(0, seconds), playableSeconds)
    setTime(audio.current!.currentTime)
  }
  const seekBy = (seconds: number) => seekTo(audio.current!.currentTime - from + seconds)
  const changeVolume = (newVolume: number) => {
    applyVolume(audio.current!, newVolume)
    setVolume(newVolume)
    onVolumeChange?.(newVolume)
  }

  const onKeyDown = (event: KeyboardEvent) => {
    const { back, forward } = jumps ?? defaultJumps
    const seconds = { ArrowLeft: -back, ArrowRight: forward }[event.key]
    if (!seconds || event.ctrlKey || event.altKey || event.metaKey) return
    event.preventDefault()
    seekBy(seconds)
  }
  const handlePause = () => {
    setPlaying(false)
    onPause?.()
  }

  return (
    <div className={`relative flex items-center gap-x-3 text-slate-700 ${className}`}>
      {/* oxlint-disable-next-line jsx-a11y/media-has-caption -- the page around it shows the text */}
      <audio
        {...events}
        ref={audio}
        src={src || undefined}
        preload="metadata"
        onPlay={(event) => {
          setPlaying(true)
          onPlay?.(event)
        }}
        onPause={handlePause}
        onError={(event) => {
          if (isPlaying) toast.error(t('common:player.failed'))
          audio.current!.pause() // Safari doesn't pause by itself
          onError?.(event)
        }}
        onEmptied={() => {
          setTime(0)
          setDuration(0)
          if (isPlaying) handlePause()
        }}
        onDurationChange={({ currentTarget }) =>
          setDuration(Number.isFinite(currentTarget.duration) ? currentTarget.duration : 0)
        }
        onTimeUpdate={({ currentTarget }) => {
          const { currentTime } = currentTarget
          setTime(currentTime)
          // Safari doesn't know the duration of a new recording until its end.
          setDuration((knownDuration) => Math.max(knownDuration, currentTime))
          onTimeUpdate?.(currentTime)
        }}
      />
      <div
        className={`flex min-w-0 grow items-center justify-center gap-x-2 gap-y-1 ${jumps ? 'flex-wrap' : ''}`}
      >
        {jumps && (
          <IconButton
            icon={RotateCcw}
            label={t('common:player.back', { seconds: jumps.back })}
            disabled={!src}
            data-fast-presses="all"
            onKeyDown={onKeyDown}
            onClick={() => seekBy(-jumps.back)}
          />
        )}
        <button
          type="button"
          disabled={!src}
          onKeyDown={onKeyDown}
          aria-label={playLabel}
          title={playLabel}
          onClick={togglePlayback}
          className="inline-flex size-11 shrink-0 items-center justify-center rounded-full bg-brand text-ink transition-colors hover:bg-brand-deep disabled:cursor-not-allowed disabled:opacity-55"
        >
          {isPlaying ? (
            <Pause aria-hidden className="size-5" />
          ) : (
            <Play aria-hidden className="size-5" />
          )}
        </button>
        {jumps && (
          <IconButton
            icon={RotateCw}
            label={t('common:player.forward', { seconds: jumps.forward })}
            disabled={!src}
            data-fast-presses="all"
            onKeyDown={onKeyDown}
            onClick={() => seekBy(jumps.forward)}
          />
        )}
        <div
          className={`flex min-w-0 grow items-center gap-2 text-sm whitespace-nowrap tabular-nums ${jumps ? 'order-first basis-full' : ''}`}
        >
          <span>{formatClock(elapsedSeconds)}</span>
          <input
            type="range"
            min={0}
            max={playableSeconds}
            step="any"
            value={elapsedSeconds}
            disabled={!playableSeconds}
            onKeyDown={onKeyDown}
            aria-label={t('common:player.position')}
            aria-valuetext={`${formatClock(elapsedSeconds)} / ${durationText}`}
            onChange={({ target }) => seekTo(target.valueAsNumber)}
            className={sliderClass}
          />
          <span>{durationText}</span>
        </div>
      </div>
      {/* The volume control is positioned absolutely, so that the jump buttons stay centred. */}
      <div className={`flex items-center ${jumps ? 'absolute right-0 bottom-0 h-11' : ''}`}>
        <IconButton
          icon={volume ? Volume2 : VolumeX}
          label={t(volume ? 'common:player.mute' : 'common:player.unmute')}
          onClick={() => changeVolume(volume ? 0 : 1)}
        />
        {/* The slider is hidden on phones, because they have volume keys. */}
        <input
          type="range"
          min={0}
          max={1}
          step={0.05}
          value={volume}
          aria-label={t('common:player.volume')}
          onChange={({ target }) => changeVolume(target.valueAsNumber)}
          className={`${sliderClass} hidden max-w-24 sm:block sideways:hidden`}
        />
      </div>
    </div>
  )
}
