import { Check } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { playClickSound } from '@/learner/activity-kit/audio/sounds'
import { useRestoredFocus } from '@/ui/useRestoredFocus'
import { LevelScreens } from '../levels/LevelScreens'
import { useLevelGame } from '../levels/useLevelGame'
import { shuffled } from '@/learner/activity-kit/shuffle'
import {
  type Choice,
  type MatchingPair,
  type Side,
  pairsOf,
  pairsPerLevel,
  rules,
  worthOf,
} from './pairs'
import { WordCard } from './WordCard'

const deal = (level: number) => ({
  english: shuffled(pairsOf(level)),
  vietnamese: shuffled(pairsOf(level)),
  matched: [] as MatchingPair[],
})

export default function WordMatchingGame() {
  const { t } = useTranslation()
  const game = useLevelGame(rules)
  const { level, number, hinted } = game.run
  const turn = `${number}-${level}`
  const [board, setBoard] = useState({ turn, ...deal(level) })
  const [selection, setSelection] = useState<Choice | null>(null)
  const [dragged, setDragged] = useState<Choice | null>(null)
  // Each level of each run has a board of its own.
  if (board.turn !== turn) {
    setBoard({ turn, ...deal(level) })
    setSelection(null)
  }
  const texts = 'minigames:games.wordMatching'

  function check(english: MatchingPair, vietnamese: MatchingPair) {
    if (english.id !== vietnamese.id) return game.miss(t(`${texts}.wrongMatch`))
    if (board.matched.includes(english)) return
    const rest = (column: MatchingPair[]) => column.filter(({ id }) => id !== english.id)
    setBoard((now) => ({
      ...now,
      english: rest(now.english),
      vietnamese: rest(now.vietnamese),
      matched: [...now.matched, english],
    }))
    game.hit(
      worthOf,
      (score) => t(`${texts}.correctMatch`, { score }),
      board.matched.length + 1 === pairsPerLevel,
    )
  }
  function press(choice: Choice) {
    playClickSound()
    if (selection?.type !== choice.type) {
      if (!selection) return setSelection(choice)
      const [english, vietnamese] =
        choice.type === 'english' ? [choice, selection] : [selection, choice]
      check(english.word, vietnamese.word)
      return setSelection(null)
    }
    setSelection(selection.word.id === choice.word.id ? null : choice)
  }
  function drop(target: Choice) {
    if (target.type === 'vietnamese' && dragged?.type === 'english') {
      check(dragged.word, target.word)
    }
    setDragged(null)
  }

  const column = (type: Side, heading: string) => (
    <Column heading={heading}>
      {board[type].map((word) => (
        <WordCard
          key={word.id}
          choice={{ word, type }}
          isSelected={selection?.type === type && selection.word.id === word.id}
          hint={
            type === 'english' && hinted?.id === word.id
              ? t(`${texts}.hints.${word.hintKey}`)
              : undefined
          }
          onPress={press}
          onDrag={setDragged}
          onDrop={drop}
        />
      ))}
    </Column>
  )
  return (
    <LevelScreens
      game={game}
      title="Word Matching"
      subtitle={t(`${texts}.matchEnglishVietnamese`)}
      hurryFrom={30}
      onHint={() => game.hint(board.english.map(({ id }) => id))}
      canHint={board.english.length > 0}
      completed={{ heading: t('minigames:congratulations'), hits: t(`${texts}.correctMatches`) }}
    >
      <div className="flex gap-3 sm:gap-6">
        {column('english', t(`${texts}.englishWords`))}
        {column('vietnamese', t(`${texts}.vietnameseWords`))}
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

/** Cards of one side. When one leaves, the next one takes the focus over. */
function Column({ heading, children }: { heading: string; children: ReactNode }) {
  const list = useRef<HTMLUListElement>(null)
  useRestoredFocus(list)
  return (
    <section className="min-w-0 grow basis-0">
      <h2 className="mb-2 text-center font-semibold">{heading}</h2>
      <ul ref={list} className="space-y-2">
        {children}
      </ul>
    </section>
  )
}
