import { Lightbulb } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { LevelScreens } from '../levels/LevelScreens'
import { useLevelGame } from '../levels/useLevelGame'
import { levels, rules, worthOf } from './grids'
import { LetterGrid } from './LetterGrid'
import { WordsToFind } from './WordsToFind'

export default function WordSwipeGame() {
  const { t } = useTranslation()
  const game = useLevelGame(rules)
  const { level, number, hinted } = game.run
  const turn = `${number}-${level}`
  const [found, setFound] = useState<{ turn: string; words: string[] }>({ turn, words: [] })
  // Each level of each run begins with nothing found.
  if (found.turn !== turn) setFound({ turn, words: [] })

  const texts = 'minigames:games.wordSwipe'
  const { grid, targetWords } = levels[level - 1]!
  const open = targetWords.filter(({ word }) => !found.words.includes(word))
  const hint = targetWords.find(({ word }) => word === hinted?.id)

  function judge(word: string) {
    const target = open.find((other) => other.word === word)
    if (target) {
      setFound((now) => ({ ...now, words: [...now.words, word] }))
      const say = (score: number) => t(`${texts}.correctWord`, { word, score })
      game.hit(worthOf(target), say, open.length === 1)
    } else if (word.length > 2) {
      game.miss(t(`${texts}.wrongWord`, { word }))
    }
  }
  return (
    <LevelScreens
      game={game}
      title="Word Swipe"
      subtitle={t(`${texts}.swipeToMakeWords`)}
      hurryFrom={60}
      onHint={() => game.hint(open.map(({ word }) => word))}
      canHint
      completed={{ heading: t('minigames:common.excellent'), hits: t(`${texts}.wordsFound`) }}
    >
      <div className="grid items-start gap-4 lg:grid-cols-[1fr_18rem]">
        <section className="rounded-2xl bg-white p-2 py-4 shadow-sm sm:p-4">
          {/* One height for both: the letters must not move under a finger when the hint goes. */}
          <div className="mb-2 flex min-h-14 items-center justify-center text-center">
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
          <LetterGrid key={turn} grid={grid} onWord={judge} />
        </section>
        <WordsToFind targets={targetWords} found={found.words} hinted={hint} />
      </div>
    </LevelScreens>
  )
}
