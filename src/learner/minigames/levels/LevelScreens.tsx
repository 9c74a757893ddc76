import {
  ArrowLeft,
  CircleCheck,
  CircleX,
  Clock,
  Flame,
  Heart,
  Lightbulb,
  RotateCcw,
  Star,
} from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { addresses } from '@/addresses'
import { useTranslation } from '@/i18n'
import { Button, IconButton, useKeepFocusWhenDisabled } from '@/ui/Button'
import { formatClock } from '@/ui/formatClock'
import { GameStat, ResponsiveText, gameTopClass } from '../parts'
import { type LevelGame, fullLives, hintCount } from './useLevelGame'

interface LevelScreensProps {
  game: LevelGame
  title: string
  subtitle: string
  /** The clock turns red when this many seconds are left. */
  redClockSeconds: number
  onHint: () => void
  canHint: boolean
  /** Heading of the screen after the last level, and the label for the number of hits. */
  completionTexts: { heading: string; hitsLabel: string }
  /** The playing board. */
  children: ReactNode
}

/** Shows the header and status around the playing board, or the result when the game is over. */
export function LevelScreens(props: LevelScreensProps) {
  const { run } = props.game
  if (run.phase !== 'playing') return <EndScreen {...props} />
  return (
    <div className="mx-auto flex w-full max-w-4xl grow flex-col gap-3 p-3 sm:p-4 low:gap-2 low:py-2">
      <div className={`${gameTopClass} gap-3 low:gap-2`}>
        <Header {...props} />
        <StatusBar {...props} />
      </div>
      <Message message={run.message} />
      {props.children}
    </div>
  )
}

function Header({ game, title, subtitle }: LevelScreensProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { level } = game.run
  return (
    <header className="flex items-center gap-2">
      <IconButton
        icon={ArrowLeft}
        label={t('common:back')}
        onClick={() => void navigate(addresses.minigames)}
      />
      <div className="min-w-0 grow text-center">
        <h1 lang="en" className="text-xl font-bold">
          {title}
        </h1>
        <p className="text-sm text-slate-700 sideways:truncate">
          <ResponsiveText
            full={`${t('minigames:common.level', { level })} - ${subtitle}`}
            short={t('minigames:common.levelShort', { level })}
          />
        </p>
      </div>
      <IconButton icon={RotateCcw} label={t('minigames:playAgain')} onClick={game.restart} />
    </header>
  )
}

const formatScore = (score: number) => (score > 999 ? `${Math.floor(score / 1000)}k` : score)

function StatusBar({ game, redClockSeconds, onHint, canHint }: LevelScreensProps) {
  const { t } = useTranslation()
  const { score, secondsLeft, lives, streak, hintsUsed } = game.run
  const hintButtonProps = useKeepFocusWhenDisabled({
    disabled: !canHint || hintsUsed === hintCount,
    onClick: onHint,
  })
  return (
    <div className="flex flex-wrap gap-1.5 sm:gap-2">
      <GameStat label={t('minigames:common.score')}>
        <Star aria-hidden className="size-4 max-sm:hidden" /> {formatScore(score)}
      </GameStat>
      <GameStat
        label={t('minigames:common.time')}
        className={secondsLeft <= redClockSeconds ? 'text-red-700' : ''}
      >
        <Clock aria-hidden className="size-4 max-sm:hidden" /> {formatClock(secondsLeft)}
      </GameStat>
      <GameStat label={t('minigames:common.lives')}>
        <span role="img" aria-label={`${lives}/${fullLives}`} className="flex">
          {Array.from({ length: fullLives }, (_, i) => (
            <Heart
              key={i}
              aria-hidden
              className={`size-4 sm:size-5 ${i < lives ? 'fill-red-600 text-red-600' : 'text-slate-400'}`}
            />
          ))}
        </span>
      </GameStat>
      <GameStat label={t('minigames:common.streak')}>
        <Flame aria-hidden className="size-4 max-sm:hidden" /> {streak}
      </GameStat>
      <button
        {...hintButtonProps}
        type="button"
        className="flex grow basis-0 rounded-xl bg-brand text-ink hover:bg-brand-deep disabled:opacity-55 aria-disabled:opacity-55"
      >
        <GameStat label={t('minigames:common.hints')} className="bg-transparent">
          <Lightbulb aria-hidden className="size-4" /> {hintCount - hintsUsed}/{hintCount}
        </GameStat>
      </button>
    </div>
  )
}

/** Shows a short message over the page title, where the message doesn't cover the playing board. */
function Message({ message }: { message: LevelGame['run']['message'] }) {
  const isSuccess = message?.type === 'success'
  const Icon = isSuccess ? CircleCheck : CircleX
  return (
    <div
      role="status"
      className="pointer-events-none fixed inset-x-14 top-2 z-40 flex justify-center sideways:right-1/2"
    >
      {message && (
        <p
          className={`animate-rise flex min-h-12 items-center gap-2 rounded-2xl px-3 py-1 leading-tight font-bold text-white shadow-xl ${isSuccess ? 'bg-green-700' : 'bg-red-700'}`}
        >
          <Icon aria-hidden className="size-6 shrink-0" /> {message.text}
        </p>
      )}
    </div>
  )
}

function EndScreen({ game, completionTexts }: LevelScreensProps) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { phase, score, hits, bestStreak } = game.run
  const isWon = phase === 'completed'
  const { emoji, heading, textKey, scoreKey, buttonKey } = isWon
    ? {
        emoji: '🎉',
        heading: completionTexts.heading,
        textKey: 'allLevelsComplete',
        scoreKey: 'finalScore',
        buttonKey: 'playAgain',
      }
    : {
        emoji: '😢',
        heading: t('minigames:common.gameOver'),
        textKey: 'dontWorryTryAgain',
        scoreKey: 'scoreAchieved',
        buttonKey: 'tryAgain',
      }
  return (
    <div className="flex grow items-center justify-center p-4">
      <section className="w-full max-w-md space-y-4 rounded-3xl bg-white p-6 text-center shadow-sm sideways:space-y-2 sideways:p-4">
        <p aria-hidden className="text-7xl sideways:hidden">
          {emoji}
        </p>
        <h1 className="text-3xl font-bold">{heading}</h1>
        <p className="text-slate-700">{t(`minigames:common.${textKey}`)}</p>
        <p className="rounded-2xl bg-orange-50 p-4">
          {t(`minigames:common.${scoreKey}`)}
          <b className="block text-4xl text-link">{score.toLocaleString()}</b>
        </p>
        {isWon && (
          <div className="flex flex-wrap gap-2">
            <GameStat label={completionTexts.hitsLabel}>{hits}</GameStat>
            <GameStat label={t('minigames:common.bestStreak')}>{bestStreak}</GameStat>
          </div>
        )}
        <div className="flex flex-wrap justify-center gap-3">
          <Button onClick={game.restart}>{t(`minigames:common.${buttonKey}`)}</Button>
          <Button look="secondary" onClick={() => void navigate(addresses.minigames)}>
            {t('minigames:common.backToMenu')}
          </Button>
        </div>
      </section>
    </div>
  )
}
