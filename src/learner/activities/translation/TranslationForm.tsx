import { useId, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from '@/i18n'
import type { ExerciseProgress } from '@/learner/activity-kit/sentences/exercise'
import { getAcceptedSentences } from '@/learner/activity-kit/sentences/texts'
import { Buffalo } from '@/ui/Buffalo'
import { Button } from '@/ui/Button'
import { Feedback } from '../Feedback'
import { sentenceClass } from '../SentenceFrame'
import { useWrittenAnswer } from '../writtenAnswer'

interface Props {
  progress: ExerciseProgress
  /** Index of the current hint. The next sentence and a retry continue with the same index. */
  hintIndex: number
  setHintIndex: (index: number) => void
}

/** Asks the learner to translate a sentence, and shows hints. */
export function TranslationForm({ progress, hintIndex, setHintIndex }: Props) {
  const { t } = useTranslation()
  const inputRef = useRef<HTMLTextAreaElement>(null)
  const hintBox = useRef<HTMLDivElement>(null)
  const { text_en, text_vi } = progress.sentence
  const sourceId = useId()
  const acceptedTranslations = getAcceptedSentences(progress.sentence)
  const hint = acceptedTranslations[hintIndex % acceptedTranslations.length]
  const { fieldProps, checkAnswer, feedback, isBlank } = useWrittenAnswer({
    progress,
    questionKey: progress.visitNumber,
    inputRef,
    acceptedTexts: [...acceptedTranslations.map(({ en }) => en), text_en],
    texts: {
      empty: t('standardPages:translation.pleaseEnterSentence'),
      right: t('standardPages:translation.correct'),
      wrong: <span lang="vi">Sai rồi. Đáp án đúng: "{text_en || 'N/A'}"</span>,
    },
  })

  const showNextHint = () => {
    if (!acceptedTranslations.length) return
    flushSync(() => setHintIndex((hintIndex + 1) % acceptedTranslations.length))
    // Scroll to the first line, because a long hint doesn't fit above a phone's keyboard.
    hintBox.current?.firstElementChild?.scrollIntoView({ block: 'nearest' })
  }

  return (
    <>
      {/* On phones, the hints are above the answer field, where the keyboard doesn't cover them. With the minimum height, most
          hints don't move the buttons. Otherwise, the next press at the same place could check the answer. */}
      <aside className="flex min-h-41 items-center gap-3 rounded-2xl bg-white p-3 shadow-sm lg:sticky lg:top-20 lg:row-span-2 lg:flex-col lg:p-6 low:top-17">
        <Buffalo className="w-16 lg:w-36" />
        <div ref={hintBox} className="min-w-0 wrap-anywhere *:-scroll-mt-4 lg:w-full">
          {hint?.hint && (
            <p lang="vi">
              <b>Gợi ý:</b> {hint.hint}
            </p>
          )}
          {hint?.explanation && (
            <p lang="vi">
              <b>Giải thích:</b> {hint.explanation}
            </p>
          )}
        </div>
      </aside>
      <section className="space-y-4 rounded-2xl bg-white p-4 shadow-sm sm:p-8 low:space-y-3 low:p-4">
        {/* Repeat the sentence here, because the full text may be scrolled away while the learner types. */}
        <p id={sourceId} lang="vi" className={sentenceClass}>
          {text_vi}
        </p>
        {/* With the scroll margins, the sentence and the buttons also come into view, if there is room. */}
        <textarea
          {...fieldProps}
          ref={inputRef}
          rows={3}
          aria-describedby={sourceId}
          aria-label={t('standardPages:translation.placeholder')}
          placeholder={t('standardPages:translation.placeholder')}
          className="block w-full scroll-mt-16 scroll-mb-10 max-lg:low:-scroll-mb-6 rounded-xl border border-field px-4 py-3 text-lg aria-readonly:bg-slate-100"
        />
        <Button className="w-full" disabled={progress.isMovingOn || isBlank} onClick={checkAnswer}>
          {t(
            progress.isMovingOn
              ? 'standardPages:translation.checking'
              : 'standardPages:translation.check',
          )}
        </Button>
        <Feedback feedback={feedback} />
        <div className="grid grid-cols-2 gap-3">
          <Button lang="vi" look="secondary" onClick={progress.nextOrFinish}>
            Bỏ qua
          </Button>
          <Button lang="vi" look="secondary" onClick={showNextHint}>
            Gợi ý
          </Button>
        </div>
      </section>
    </>
  )
}
