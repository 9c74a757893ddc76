import { Check } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { playClickSound } from '@/learner/activity-kit/audio/sounds'
import { useRestoredFocus } from '@/ui/useRestoredFocus'
import { LevelScreens } from '../levels/LevelScreens'
import { useLevelGame } from '../levels/useLevelGame'
import { toShuffled } from '@/learner/activity-kit/shuffle'
import {
  type Choice,
  type MatchingPair,
  type Side,
  getLevelPairs,
  pairsPerLevel,
  rules,
  calculatePoints,
} from './pairs'
import { WordCard } from './WordCard'

const dealBoard = (level: number) => ({
  english: toShuffled(getLevelPairs(level)),
  vietnamese: toShuffled(getLevelPairs(level)),
  matched: [] as MatchingPair[],
})

export default function WordMatchingGame() {
  const { t } = useTranslation()
  const game = useLevelGame(rules)
  const { level, runNumber, activeHint } = game.run
  const boardKey = `${runNumber}-${level}`
  const [board, setBoard] = useState({ boardKey, ...dealBoard(level) })
  const [selection, setSelection] = useState<Choice | null>(null)
  const [dragged, setDragged] = useState<Choice | null>(null)
  // Deal a new board for each level and after each restart.
  if (board.boardKey !== boardKey) {
    setBoard({ boardKey, ...dealBoard(level) })
    setSelection(null)
  }
  const texts = 'minigames:games.wordMatching'

  function checkPair(english: MatchingPair, vietnamese: MatchingPair) {
    if (english.id !== vietnamese.id) return game.addMiss(t(`${texts}.wrongMatch`))
    if (board.matched.includes(english)) return
    if (selection?.word.id === english.id) setSelection(null)
    const removePair = (column: MatchingPair[]) => column.filter(({ id }) => id !== english.id)
    setBoard((current) => ({
      ...current,
      english: removePair(current.english),
      vietnamese: removePair(current.vietnamese),
      matched: [...current.matched, english],
    }))
    game.addHit(
      calculatePoints,
      (score) => t(`${texts}.correctMatch`, { score }),
      board.matched.length + 1 === pairsPerLevel,
    )
  }
  function handlePress(choice: Choice) {
    playClickSound()
    if (selection?.type !== choice.type) {
      if (!selection) return setSelection(choice)
      setSelection(null)
      const [english, vietnamese] =
        choice.type === 'english' ? [choice, selection] : [selection, choice]
      return checkPair(english.word, vietnamese.word)
    }
    setSelection(selection.word.id === choice.word.id ? null : choice)
  }
  function handleDrop(target: Choice) {
    if (target.type === 'vietnamese' && dragged?.type === 'english') {
      checkPair(dragged.word, target.word)
    }
    setDragged(null)
  }

  const renderColumn = (type: Side, heading: string) => (
    <Column heading={heading}>
      {board[type].map((word) => (
        <WordCard
          key={word.id}
          choice={{ word, type }}
          isSelected={selection?.type === type && selection.word.id === word.id}
          hint={
            type === 'english' && activeHint?.id === word.id
              ? t(`${texts}.hints.${word.hintKey}`)
              : undefined
          }
          onPress={handlePress}
          onDrag={setDragged}
          onDrop={handleDrop}
        />
      ))}
    </Column>
  )
  return (
    <LevelScreens
      game={game}
      title="Word Matching"
      subtitle={t(`${texts}.matchEnglishVietnamese`)}
      redClockSeconds={30}
      onHint={() => game.showHint(board.english.map(({ id }) => id))}
      canHint={board.english.length > 0}
      completionTexts={{
        heading: t('minigames:congratulations'),
        hitsLabel: t(`${texts}.correctMatches`),
      }}
    >
      <div className="flex gap-3 sm:gap-6">
        {renderColumn('english', t(`${texts}.englishWords`))}
        {renderColumn('vietnamese', t(`${texts}.vietnameseWords`))}
      </div>
      {board.matched.length > 0 && (
        <section className="rounded-2xl bg-green-50 p-4">
          <h2 className="mb-2 font-semibold">
            {t(`${texts}.matchedPairs`)} ({board.matched.length}/{pairsPerLevel})
          </h2>
          <ul className="grid gap-2 sm:grid-cols-2">
            {board.matched.map(({ id, emoji, english, vietnamese }) => (
              <li
                key={id}
                className="flex items-center gap-2 rounded-xl bg-white px-3 py-2 text-sm"
              >
                {emoji} <span lang="en">{english}</span>
                <Check aria-hidden className="mx-auto size-4 shrink-0 text-green-700" />
                {emoji} <span lang="vi">{vietnamese}</span>
              </li>
            ))}
          </ul>
        </section>
      )}
    </LevelScreens>
  )
}

/** Lists the cards of one language. When a matched card disappears, the next card receives the focus. */
function Column({ heading, children }: { heading: string; children: ReactNode }) {
  const list = useRef<HTMLUListElement>(null)
  useRestoredFocus(list)
  return (
    <section className="min-w-0 grow basis-0">
      <h2 className="mb-2 text-center font-semibold">{heading}</h2>
      <ul ref={list} className="grid gap-2 sideways:grid-cols-2">
        {children}
      </ul>
    </section>
  )
}
