import { Lightbulb } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { LevelScreens } from '../levels/LevelScreens'
import { useLevelGame } from '../levels/useLevelGame'
import { levels, rules, createPointsCalculator } from './grids'
import { LetterGrid } from './LetterGrid'
import { WordsToFind } from './WordsToFind'

/** The minimum length of a wrong word that costs a life. */
const minWordLength = 3

export default function WordSwipeGame() {
  const { t } = useTranslation()
  const game = useLevelGame(rules)
  const { level, runNumber, activeHint } = game.run
  const boardKey = `${runNumber}-${level}`
  const [foundWords, setFoundWords] = useState<{ boardKey: string; words: string[] }>({
    boardKey,
    words: [],
  })
  // Clear the found words for each level and after each restart.
  if (foundWords.boardKey !== boardKey) setFoundWords({ boardKey, words: [] })

  const texts = 'minigames:games.wordSwipe'
  const { grid, targetWords } = levels[level - 1]!
  const remainingWords = targetWords.filter(({ word }) => !foundWords.words.includes(word))
  const hint = targetWords.find(({ word }) => word === activeHint?.id)

  function checkWord(word: string) {
    // A word that was already found costs a life, like a wrong one.
    const target = remainingWords.find((target) => target.word === word)
    if (target) {
      setFoundWords((current) => ({ ...current, words: [...current.words, word] }))
      const formatMessage = (score: number) => t(`${texts}.correctWord`, { word, score })
      game.addHit(createPointsCalculator(target), formatMessage, remainingWords.length === 1)
    } else if (word.length >= minWordLength) {
      game.addMiss(t(`${texts}.wrongWord`, { word }))
    }
  }
  return (
    <LevelScreens
      game={game}
      title="Word Swipe"
      subtitle={t(`${texts}.swipeToMakeWords`)}
      redClockSeconds={60}
      onHint={() => game.showHint(remainingWords.map(({ word }) => word))}
      canHint
      completionTexts={{
        heading: t('minigames:common.excellent'),
        hitsLabel: t(`${texts}.wordsFound`),
      }}
    >
      <div className="grid items-start gap-4 lg:grid-cols-[1fr_18rem] low:gap-2 sideways:grid-cols-[1fr_13rem]">
        <section className="rounded-2xl bg-white p-2 py-4 shadow-sm sm:p-4 low:px-2 low:pt-0 low:pb-2 sideways:grid sideways:grid-cols-[1fr_auto] sideways:gap-x-4">
          {/* Hint and heading have the same height, so that the letters don't move when the hint disappears. */}
          <div className="mb-2 flex min-h-14 items-center justify-center text-center low:mb-0">
            {hint ? (
              <div className="rounded-2xl border border-yellow-300 bg-yellow-50 px-3 py-1 text-yellow-950">
                <p className="font-semibold">
                  <Lightbulb aria-hidden className="inline size-5" /> {t('minigames:common.hint')}:{' '}
                  <span lang="en">{hint.word}</span>
                </p>
                <p className="text-sm">{t(`${texts}.hints.${hint.hintKey}`)}</p>
              </div>
            ) : (
              <h2 className="font-semibold">{t(`${texts}.swipeToMakeWords`)}</h2>
            )}
          </div>
          <LetterGrid key={boardKey} grid={grid} onWord={checkWord} />
        </section>
        <WordsToFind targets={targetWords} foundWords={foundWords.words} hintedWord={hint} />
      </div>
    </LevelScreens>
  )
}
