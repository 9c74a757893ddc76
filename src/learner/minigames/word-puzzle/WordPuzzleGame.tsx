import { ArrowLeft, Clock, RotateCcw } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '@/i18n'
import { addresses } from '@/addresses'
import {
  playClickSound,
  playCompleteSound,
  playFlipSound,
  playMatchSound,
  playWrongSound,
} from '@/learner/activity-kit/audio/sounds'
import { IconButton } from '@/ui/Button'
import { useGoBack } from '@/ui/navigation'
import { Figure } from '../parts'
import { useClock, useRun } from '../run'
import { PlayCard } from './PlayCard'
import {
  drawWord,
  isFull,
  isOpen,
  isRight,
  miss,
  newGame,
  passSecond,
  placeLetter,
  pointsOf,
  showHint,
  shufflePool,
  solve,
  takeBack,
  tryAgain,
  wordCount,
} from './rules'
import { StatusPanel } from './StatusPanel'

export default function WordPuzzleGame() {
  const { t } = useTranslation()
  const stepBack = useGoBack(addresses.minigames)
  const run = useRun()
  const [game, setGame] = useState(newGame)

  useClock(isOpen(game), () => setGame(passSecond))
  const isTimeUp = game.seconds === 0
  useEffect(() => {
    if (isTimeUp) playWrongSound()
  }, [isTimeUp])

  const place = (from: number) => {
    playFlipSound()
    const placed = placeLetter(game, from)
    setGame((now) => placeLetter(now, from))
    if (!isFull(placed)) return

    run.later(500, () => {
      if (isRight(placed)) {
        playMatchSound()
        setGame((now) => solve(now, pointsOf(placed)))
        run.later(2000, placed.completed.length + 1 === wordCount ? complete : next)
      } else {
        playWrongSound()
        setGame(miss)
        run.later(1500, () => setGame(tryAgain))
      }
    })
  }
  const next = () => setGame(drawWord)
  const complete = () => {
    playCompleteSound()
    setGame((now) => ({ ...now, status: 'completed' }))
  }
  const restart = () => {
    run.end()
    playClickSound()
    setGame(newGame())
  }

  return (
    <div className="mx-auto flex w-full max-w-2xl grow flex-col gap-4 p-3 sm:p-4">
      <header className="flex items-center gap-2">
        <IconButton icon={ArrowLeft} label={t('common:back')} onClick={() => void stepBack()} />
        <div className="grow text-center">
          <h1 lang="en" className="text-xl font-bold">
            Word Puzzle
          </h1>
          <p className="hidden text-sm text-slate-600 sm:block">
            {t('minigames:games.wordPuzzle.arrangeLetters')}
          </p>
        </div>
        <IconButton icon={RotateCcw} label={t('minigames:common.playAgain')} onClick={restart} />
      </header>

      <div className="flex gap-2">
        <Figure label={t('minigames:common.score')}>{game.score}</Figure>
        <Figure label={t('minigames:common.level', { level: game.level })}>{game.level}</Figure>
        <Figure label={t('minigames:common.streak')}>{game.streak}</Figure>
        <Figure label={t('minigames:common.time')} className="hidden sm:block">
          {game.seconds}s
        </Figure>
        <Figure label={t('minigames:common.completed')}>
          {game.completed.length}/{wordCount}
        </Figure>
      </div>
      <p className="inline-flex items-center gap-1.5 self-center rounded-full bg-slate-800 px-4 py-1 font-semibold text-white tabular-nums sm:hidden">
        <Clock aria-hidden className="size-4" /> {game.seconds}s
      </p>

      <div className="relative">
        <StatusPanel game={game} onRestart={restart} />
        {game.status !== 'completed' && (
          <PlayCard
            game={game}
            onPlace={place}
            onTakeBack={(index) => {
              playFlipSound()
              setGame((now) => takeBack(now, index))
            }}
            onHint={() => {
              playClickSound()
              setGame(showHint)
            }}
            onShuffle={() => {
              playClickSound()
              setGame(shufflePool)
            }}
          />
        )}
      </div>
    </div>
  )
}
