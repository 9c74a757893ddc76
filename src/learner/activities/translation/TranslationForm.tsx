import { useId, useRef } from 'react'
import { useTranslation } from '@/i18n'
import type { SentenceSteps } from '@/learner/activity-kit/sentences/exercise'
import { renderingsOf } from '@/learner/activity-kit/sentences/texts'
import { ignoreDoublePress } from '@/ui/action'
import { Buffalo } from '@/ui/Buffalo'
import { Button } from '@/ui/Button'
import { Feedback } from '../Feedback'
import { heroText } from '../SentenceFrame'
import { useWrittenAnswer } from '../writtenAnswer'

interface Props {
  steps: SentenceSteps
  /** Counts on over the sentences, and over retries. */
  hintIndex: number
  setHintIndex: (index: number) => void
  onRight: (text: string) => void
}

/** The sentence to translate. */
export function TranslationForm({ steps, hintIndex, setHintIndex, onRight }: Props) {
  const { t } = useTranslation()
  const field = useRef<HTMLTextAreaElement>(null)
  const { text_en, text_vi } = steps.sentence
  const source = useId()
  const renderings = renderingsOf(steps.sentence)
  const hint = renderings[hintIndex % renderings.length]
  const { input, check, feedback, isBlank } = useWrittenAnswer({
    steps,
    place: steps.visit,
    field,
    accepted: [...renderings.map(({ en }) => en), text_en],
    texts: {
      empty: t('standardPages:translation.pleaseEnterSentence'),
      right: t('standardPages:translation.correct'),
      wrong: <span lang="vi">Sai rồi. Đáp án đúng: "{text_en || 'N/A'}"</span>,
    },
    onRight,
  })

  return (
    <>
      {/*
       * On phones it stands above the field, where the screen's keyboard doesn't cover it, and has room for what
       * comes of the answer, so that the field stays where it is.
       */}
      <aside className="flex min-h-41 flex-col justify-center gap-2 rounded-2xl bg-white p-3 shadow-sm lg:sticky lg:top-20 lg:row-span-2 lg:p-6">
        <div className="flex items-center gap-3 lg:flex-col">
          <Buffalo className="w-16 lg:w-36" />
          <div className="min-w-0 wrap-anywhere lg:w-full">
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
        </div>
        <Feedback feedback={feedback} />
      </aside>
      <section className="space-y-4 rounded-2xl bg-white p-4 shadow-sm sm:p-8">
        {/* Its place in the passage may be out of sight while one types. */}
        <p id={source} lang="vi" className={heroText}>
          {text_vi}
        </p>
        <textarea
          {...input}
          ref={field}
          rows={3}
          aria-describedby={source}
          aria-label={t('standardPages:translation.placeholder')}
          placeholder={t('standardPages:translation.placeholder')}
          className="w-full rounded-xl border border-field px-4 py-3 text-lg read-only:bg-slate-100"
        />
        <div className="grid grid-cols-2 gap-3">
          <Button className="col-span-2" disabled={steps.isMovingOn || isBlank} onClick={check}>
            {t(
              steps.isMovingOn
                ? 'standardPages:translation.checking'
                : 'standardPages:translation.check',
            )}
          </Button>
          <Button lang="vi" look="secondary" {...ignoreDoublePress(steps.goOn)}>
            Bỏ qua
          </Button>
          <Button
            lang="vi"
            look="secondary"
            onClick={() => renderings.length && setHintIndex((hintIndex + 1) % renderings.length)}
          >
            Gợi ý
          </Button>
        </div>
      </section>
    </>
  )
}
