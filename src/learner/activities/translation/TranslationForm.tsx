import { useId, useRef } from 'react'
import { useTranslation } from '@/i18n'
import type { SentenceSteps } from '@/learner/activity-kit/sentences/exercise'
import { renderingsOf } from '@/learner/activity-kit/sentences/texts'
import { Button } from '@/ui/Button'
import { Feedback } from '../Feedback'
import { useWrittenAnswer } from '../writtenAnswer'

interface Props {
  steps: SentenceSteps
  /** Counts on over the sentences, and over retries. */
  hintIndex: number
  setHintIndex: (index: number) => void
  onRight: (text: string) => void
}

/** One sentence to translate; rendered anew for each. */
export function TranslationForm({ steps, hintIndex, setHintIndex, onRight }: Props) {
  const { t } = useTranslation()
  const field = useRef<HTMLTextAreaElement>(null)
  const { text_en, text_vi } = steps.sentence
  const source = useId()
  const renderings = renderingsOf(steps.sentence)
  const hint = renderings[hintIndex % renderings.length]
  const { input, check, feedback, isBlank } = useWrittenAnswer({
    steps,
    field,
    accepted: [...renderings.map(({ en }) => en), text_en],
    texts: {
      empty: t('standardPages:translation.pleaseEnterSentence'),
      right: t('standardPages:translation.correct'),
      wrong: `Sai rồi. Đáp án đúng: "${text_en || 'N/A'}"`,
    },
    onRight,
  })

  return (
    <>
      {/* On phones it stands above the field, where the screen's keyboard doesn't cover it. */}
      <aside className="space-y-4 empty:hidden lg:sticky lg:top-20 lg:row-span-2">
        {(hint?.hint || hint?.explanation) && (
          <div className="space-y-3 rounded-2xl bg-white p-4 shadow-sm">
            {hint.hint && (
              <p>
                <b className="block">Gợi ý:</b> {hint.hint}
              </p>
            )}
            {hint.explanation && (
              <p>
                <b className="block">Giải thích:</b> {hint.explanation}
              </p>
            )}
          </div>
        )}
        <Feedback feedback={feedback} />
      </aside>
      <section className="space-y-4 rounded-2xl bg-white p-4 shadow-sm">
        {/* Its place in the passage may be out of sight while one types. */}
        <p id={source} className="font-semibold">
          {text_vi}
        </p>
        <textarea
          {...input}
          ref={field}
          rows={4}
          aria-describedby={source}
          aria-label={t('standardPages:translation.placeholder')}
          placeholder={t('standardPages:translation.placeholder')}
          className="w-full rounded-xl border border-field px-3 py-2.5 disabled:bg-slate-100"
        />
        <div className="flex flex-wrap gap-3">
          <Button look="secondary" onClick={steps.goOn}>
            Bỏ qua
          </Button>
          <Button
            look="secondary"
            onClick={() => renderings.length && setHintIndex((hintIndex + 1) % renderings.length)}
          >
            Gợi ý
          </Button>
          <Button className="grow" disabled={steps.isMovingOn || isBlank} onClick={check}>
            {t(
              steps.isMovingOn
                ? 'standardPages:translation.checking'
                : 'standardPages:translation.check',
            )}
          </Button>
        </div>
      </section>
    </>
  )
}
