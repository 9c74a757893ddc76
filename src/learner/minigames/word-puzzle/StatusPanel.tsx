import { useTranslation } from '@/i18n'
import { Button } from '@/ui/Button'
import { Figure } from '../parts'
import { type PuzzleGame, wordCount } from './rules'

interface StatusPanelProps {
  game: PuzzleGame
  onRestart: () => void
}

const panel = 'rounded-2xl p-4 text-center'

/** How the last word went, or the whole run. It is read out as it changes. */
export function StatusPanel({ game, onRestart }: StatusPanelProps) {
  const { t } = useTranslation()
  const { status } = game
  return (
    <div role="status">
      {status === 'correct' && (
        <div className={`${panel} bg-green-100 text-green-900`}>
          <p className="text-lg font-bold">{t('minigames:games.wordPuzzle.correct')}</p>
          <p>{t('minigames:games.wordPuzzle.correctWord', { word: game.current.word })}</p>
        </div>
      )}
      {status === 'wrong' && (
        <div className={`${panel} bg-red-100 text-red-900`}>
          <p className="text-lg font-bold">{t('minigames:games.wordPuzzle.notCorrect')}</p>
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
