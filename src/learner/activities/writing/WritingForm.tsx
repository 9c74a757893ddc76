import { type RefObject, useState } from 'react'
import { useTranslation } from '@/i18n'
import type { ExerciseProgress } from '@/learner/activity-kit/sentences/exercise'
import { sentenceText } from '@/learner/activity-kit/sentences/texts'
import { maskText, splitWords } from '@/learner/activity-kit/words'
import { Button } from '@/ui/Button'
import { Feedback } from '../Feedback'
import { sentenceClass } from '../SentenceFrame'
import { useWrittenAnswer } from '../writtenAnswer'

interface Props {
  progress: ExerciseProgress
  inputRef: RefObject<HTMLInputElement | null>
  /** Whether the last answer was wrong. The page then highlights its next button instead of the check button. */
  hasWrongAnswer: boolean
  onIncorrect: () => void
}

/** Asks the learner to write the sentence that was played. */
export function WritingForm({ progress, inputRef, hasWrongAnswer, onIncorrect }: Props) {
  const { t } = useTranslation()
  const expectedText = sentenceText(progress.sentence)
  const { fieldProps, checkAnswer, feedback } = useWrittenAnswer({
    progress,
    questionKey: progress.position,
    inputRef,
    acceptedTexts: [expectedText],
    texts: {
      empty: t('standardPages:writing.pleaseEnterSentence'),
      right: t('standardPages:writing.correct'),
      wrong: t('standardPages:writing.incorrect', { answer: expectedText }),
    },
    onIncorrect,
  })

  return (
    <section className="space-y-5 rounded-2xl bg-white p-4 shadow-sm sm:p-8 low:space-y-3 low:p-4">
      <div className="space-y-5 low:space-y-3 sideways:flex sideways:gap-3 sideways:space-y-0">
        {/* With the scroll margin at the top, the player also comes into view. */}
        <input
          {...fieldProps}
          ref={inputRef}
          aria-label={t('standardPages:writing.placeholder')}
          placeholder={t('standardPages:writing.placeholder')}
          autoComplete="off"
          autoCorrect="off"
          autoCapitalize="off"
          spellCheck={false}
          className="min-h-14 w-full scroll-mt-20 -scroll-mb-20 rounded-xl border border-field px-4 text-lg aria-readonly:bg-slate-100"
        />
        <Button
          look={hasWrongAnswer ? 'secondary' : 'primary'}
          className="w-full sideways:w-auto sideways:shrink-0"
          title={t('standardPages:writing.check')}
          disabled={progress.isMovingOn}
          onClick={checkAnswer}
        >
          {t(
            progress.isMovingOn ? 'standardPages:writing.checking' : 'standardPages:writing.check',
          )}
        </Button>
      </div>
      <Feedback feedback={feedback} />
      {/* The words are last, so that the player and the answer field fit above a phone's keyboard. */}
      <CoveredWords key={progress.position} text={expectedText} />
    </section>
  )
}

/** Shows each word as underscores. Pressing a word reveals or hides its letters. */
function CoveredWords({ text }: { text: string }) {
  const [uncoveredIndexes, setUncoveredIndexes] = useState<ReadonlySet<number>>(new Set())
  const toggleWord = (index: number) => {
    const next = new Set(uncoveredIndexes)
    if (!next.delete(index)) next.add(index)
    setUncoveredIndexes(next)
  }
  return (
    <p lang="en" className={`flex flex-wrap justify-center gap-x-1 ${sentenceClass}`}>
      {splitWords(text).map((word, index) => (
        <button
          // oxlint-disable-next-line react/no-array-index-key -- the words never change their order
          key={index}
          type="button"
          aria-pressed={uncoveredIndexes.has(index)}
          aria-label={uncoveredIndexes.has(index) ? word : `${index + 1}`}
          onClick={() => toggleWord(index)}
          className="min-h-11 rounded-lg px-1.5 tracking-wide hover:bg-slate-100"
        >
          {uncoveredIndexes.has(index) ? word : maskText(word)}
        </button>
      ))}
    </p>
  )
}
