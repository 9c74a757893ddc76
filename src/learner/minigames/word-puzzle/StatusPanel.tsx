import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { Figure } from '../parts'
import { type PuzzleGame, wordCount } from './rules'

interface StatusPanelProps {
  game: PuzzleGame
  onRestart: () => void
}

const panel = 'rounded-2xl p-4 text-center'
/** In the place of the picture and its meaning, so that the letters stay where they are. */
const result = `${panel} absolute inset-x-0 top-0 flex min-h-36 flex-col justify-center`

/** How the last word went, or the whole run. It is read out as it changes. */
export function StatusPanel({ game, onRestart }: StatusPanelProps) {
  const { t } = useTranslation()
  const { status, seconds } = game
  return (
    <div role="status">
      {status === 'correct' && (
        <div className={`${result} bg-green-100 text-green-900`}>
          <p className="text-lg font-bold">{t('minigames:games.wordPuzzle.correct')}</p>
          <p>{t('minigames:games.wordPuzzle.correctWord', { word: game.current.word })}</p>
        </div>
      )}
      {status === 'wrong' && (
        <div className={`${result} bg-red-100 text-red-900`}>
          <p className="text-lg font-bold">
            {t(`minigames:games.wordPuzzle.${seconds ? 'notCorrect' : 'timeUp'}`)}
          </p>
          <p>{t('minigames:games.wordPuzzle.tryAgain')}</p>
        </div>
      )}
      {status === 'completed' && (
        <div className={`${panel} space-y-4 bg-white shadow-sm`}>
          <div>
            <p className="text-2xl font-bold">{t('minigames:games.wordPuzzle.congratulations')}</p>
            <p>{t('minigames:games.wordPuzzle.completedAllWords')}</p>
          </div>
          <div className="grid grid-cols-2 gap-2">
            <Figure label={t('minigames:common.totalScore')}>{game.score}</Figure>
            <Figure label={t('minigames:common.bestStreak')}>{game.bestStreak}</Figure>
            <Figure label={t('minigames:games.wordPuzzle.wordsCompleted')}>{wordCount}</Figure>
            <Figure label={t('minigames:games.wordPuzzle.hintsUsed')}>{game.hintsUsed}</Figure>
          </div>
          <Button onClick={onRestart}>{t('minigames:common.playAgain')}</Button>
        </div>
      )}
    </div>
  )
}
