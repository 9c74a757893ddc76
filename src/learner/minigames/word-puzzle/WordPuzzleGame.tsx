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
import { GameStat, gameTopClass } from '../parts'
import { useEverySecond, useCancellableTimers } from '../run'
import { PlayCard } from './PlayCard'
import {
  startNextWord,
  isAnswerFull,
  canMoveLetters,
  isAnswerCorrect,
  markWrong,
  createGame,
  countDown,
  placeLetter,
  calculatePoints,
  showHint,
  shufflePool,
  markCorrect,
  returnLetter,
  retryWord,
  wordCount,
} from './rules'
import { StatusPanel } from './StatusPanel'

export default function WordPuzzleGame() {
  const { t } = useTranslation()
  const goBack = useGoBack(addresses.minigames)
  const timers = useCancellableTimers()
  const [game, setGame] = useState(createGame)

  useEverySecond(canMoveLetters(game), () => setGame(countDown))
  const isTimeUp = game.secondsLeft === 0
  useEffect(() => {
    if (isTimeUp) playWrongSound()
  }, [isTimeUp])

  const handlePlace = (poolIndex: number) => {
    playFlipSound()
    const nextGame = placeLetter(game, poolIndex)
    setGame((current) => placeLetter(current, poolIndex))
    if (!isAnswerFull(nextGame)) return

    timers.schedule(500, () => {
      if (isAnswerCorrect(nextGame)) {
        playMatchSound()
        setGame((current) => markCorrect(current, calculatePoints(nextGame)))
        timers.schedule(
          2000,
          nextGame.completed.length + 1 === wordCount ? completeGame : showNextWord,
        )
      } else {
        playWrongSound()
        setGame(markWrong)
        timers.schedule(1500, () => setGame(retryWord))
      }
    })
  }
  const showNextWord = () => setGame(startNextWord)
  const completeGame = () => {
    playCompleteSound()
    setGame((current) => ({ ...current, status: 'completed' }))
  }
  const restart = () => {
    timers.cancelAll()
    playClickSound()
    setGame(createGame())
  }

  return (
    <div className="mx-auto flex w-full max-w-2xl grow flex-col gap-4 p-3 sm:p-4 low:gap-2 low:py-2 sideways:max-w-4xl">
      <div className={`${gameTopClass} gap-4 low:gap-2`}>
        <header className="flex items-center gap-2">
          <IconButton icon={ArrowLeft} label={t('common:back')} onClick={() => void goBack()} />
          <div className="grow text-center">
            <h1 lang="en" className="text-xl font-bold">
              Word Puzzle
            </h1>
            <p className="hidden text-sm text-slate-600 sm:block sideways:hidden">
              {t('minigames:games.wordPuzzle.arrangeLetters')}
            </p>
          </div>
          <IconButton icon={RotateCcw} label={t('minigames:common.playAgain')} onClick={restart} />
        </header>

        <div className="flex flex-wrap gap-2 low:gap-1">
          <GameStat label={t('minigames:common.score')}>{game.score}</GameStat>
          <GameStat label={t('minigames:common.level', { level: game.level })}>
            {game.level}
          </GameStat>
          <GameStat label={t('minigames:common.streak')}>{game.streak}</GameStat>
          <GameStat label={t('minigames:common.time')} className="hidden sm:block">
            {game.secondsLeft}s
          </GameStat>
          <GameStat label={t('minigames:common.completed')}>
            {game.completed.length}/{wordCount}
          </GameStat>
        </div>
      </div>
      <p className="inline-flex items-center gap-1.5 self-center rounded-full bg-slate-800 px-4 py-1 font-semibold text-white tabular-nums sm:hidden">
        <Clock aria-hidden className="size-4" /> {game.secondsLeft}s
      </p>

      <div className="relative">
        <StatusPanel game={game} onRestart={restart} />
        {game.status !== 'completed' && (
          <PlayCard
            game={game}
            onPlace={handlePlace}
            onTakeBack={(index) => {
              playFlipSound()
              setGame((current) => returnLetter(current, index))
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
