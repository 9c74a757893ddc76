import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { GameStat } from '../parts'
import { type PuzzleGame, wordCount } from './rules'

interface StatusPanelProps {
  game: PuzzleGame
  onRestart: () => void
}

const panelClass = 'rounded-2xl p-4 text-center'
/** The result covers the picture and the meaning, so that the letters below don't move. */
const resultClass = `${panelClass} absolute inset-x-0 top-0 flex min-h-36 flex-col justify-center low:min-h-24 sideways:right-1/2`

/** Shows the result of the last word or of the whole game. Screen readers announce each change. */
export function StatusPanel({ game, onRestart }: StatusPanelProps) {
  const { t } = useTranslation()
  const { status, secondsLeft } = game
  return (
    <div role="status">
      {status === 'correct' && (
        <div className={`${resultClass} bg-green-100 text-green-900`}>
          <p className="text-lg font-bold">{t('minigames:games.wordPuzzle.correct')}</p>
          <p>{t('minigames:games.wordPuzzle.correctWord', { word: game.puzzle.word })}</p>
        </div>
      )}
      {status === 'wrong' && (
        <div className={`${resultClass} bg-red-100 text-red-900`}>
          <p className="text-lg font-bold">
            {t(`minigames:games.wordPuzzle.${secondsLeft ? 'notCorrect' : 'timeUp'}`)}
          </p>
          <p>{t('minigames:games.wordPuzzle.tryAgain')}</p>
        </div>
      )}
      {status === 'completed' && (
        <div className={`${panelClass} space-y-4 bg-white shadow-sm`}>
          <div>
            <p className="text-2xl font-bold">{t('minigames:games.wordPuzzle.congratulations')}</p>
            <p>{t('minigames:games.wordPuzzle.completedAllWords')}</p>
          </div>
          <div className="grid grid-cols-2 gap-2">
            <GameStat label={t('minigames:common.totalScore')}>{game.score}</GameStat>
            <GameStat label={t('minigames:common.bestStreak')}>{game.bestStreak}</GameStat>
            <GameStat label={t('minigames:games.wordPuzzle.wordsCompleted')}>{wordCount}</GameStat>
            <GameStat label={t('minigames:games.wordPuzzle.hintsUsed')}>{game.hintsUsed}</GameStat>
          </div>
          <Button onClick={onRestart}>{t('minigames:common.playAgain')}</Button>
        </div>
      )}
    </div>
  )
}
