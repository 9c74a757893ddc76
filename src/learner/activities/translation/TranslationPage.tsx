import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useParams } from 'react-router'
import { addresses } from '@/addresses'
import { ActivityHeader } from '@/learner/activity-kit/ActivityHeader'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { useSentenceSteps } from '@/learner/activity-kit/sentences/exercise'
import { matchingText, renderingsOf } from '@/learner/activity-kit/sentences/texts'
import { useShortcuts } from '@/learner/activity-kit/shortcuts'
import { Button } from '@/ui/Button'
import { Feedback, type FeedbackText } from '../Feedback'
import { KeyList } from '../SentenceFrame'
import { SentenceLesson, type SentenceLessonProps } from '../SentenceLesson'
import { useAnswerFocus } from '../useAnswerFocus'

const untilNext = 1500
const keys = ['[Ctrl + ⏎ (Enter)]: Kiểm tra câu.', '[Enter] Kiểm tra câu.']

function TranslationPage() {
  const { t } = useTranslation()
  const { translationId = '' } = useParams()
  const [hintIndex, setHintIndex] = useState(0)
  const texts = {
    loading: 'Đang tải bài học...',
    error: t('standardPages:translation.loadError'),
    notFound: 'Không tìm thấy bài học',
  }
  return (
    <SentenceLesson exerciseId={translationId} texts={texts} ofExercise>
      {(lesson) => <Translation {...lesson} hintIndex={hintIndex} setHintIndex={setHintIndex} />}
    </SentenceLesson>
  )
}
export default lessonPage(TranslationPage)

interface Props extends SentenceLessonProps {
  /** Counts on over the sentences, and over retries. */
  hintIndex: number
  setHintIndex: (index: number) => void
}

const asSentence = (text: string) => (/[.!?…]$/.test(text) ? text : `${text}.`)

function Translation({ exercise, sentences, attempt, hintIndex, setHintIndex }: Props) {
  const { t } = useTranslation()
  const steps = useSentenceSteps(sentences, attempt)
  const [{ visit, answer, feedback }, setDraft] = useState({
    visit: steps.visit,
    answer: '',
    feedback: undefined as FeedbackText | undefined,
  })
  const [matched, setMatched] = useState<Record<number, string>>({})
  const field = useRef<HTMLTextAreaElement>(null)
  useAnswerFocus(field, steps.visit)

  // A draft belongs to one visit of a sentence.
  const isCurrent = visit === steps.visit
  const draft = isCurrent ? answer : ''
  const setFeedback = (type: FeedbackText['type'], text: string) =>
    setDraft({ visit: steps.visit, answer: draft, feedback: { type, text } })

  const renderings = renderingsOf(steps.sentence)
  const hint = renderings[hintIndex % renderings.length]

  const check = () => {
    if (steps.isMovingOn) return
    const { text_en } = steps.sentence
    const match = matchingText(draft, [...renderings.map(({ en }) => en), text_en])
    if (!draft.trim()) {
      setFeedback('error', t('standardPages:translation.pleaseEnterSentence'))
    } else if (match) {
      setFeedback('success', t('standardPages:translation.correct'))
      setMatched({ ...matched, [steps.position]: match })
      return steps.markDone(untilNext)
    } else {
      setFeedback('error', `Sai rồi. Đáp án đúng: "${text_en || 'N/A'}"`)
    }
    field.current?.focus()
  }
  // Enter never begins a new line here, whatever other keys are held.
  useShortcuts({ Enter: check, 'Ctrl+Enter': check }, field)

  return (
    <>
      <ActivityHeader
        title={exercise.title || 'Bài viết'}
        backUrl={addresses.lessons}
        lessonId={exercise.lesson_id}
        guide={{ title: 'Phím tắt', content: <KeyList lines={keys} />, close: 'Đã hiểu' }}
      />
      <div className="mx-auto grid w-full max-w-5xl items-start gap-5 px-3 py-5 sm:px-4 lg:grid-cols-[2fr_1fr]">
        <section className="space-y-4 rounded-2xl bg-white p-4 shadow-sm">
          <p className="leading-9">
            {sentences.map((sentence, place) => (
              <button
                key={sentence.id}
                type="button"
                aria-current={place === steps.position || undefined}
                onClick={() => steps.moveTo(place)}
                className={`inline rounded-lg px-1.5 py-0.5 text-left hover:bg-slate-100 aria-[current]:bg-orange-100 aria-[current]:font-semibold ${
                  steps.done.has(place) ? 'text-green-700' : ''
                }`}
              >
                {steps.done.has(place) && '✓ '}
                {matched[place] ? asSentence(matched[place]) : sentence.text_vi}
              </button>
            ))}
          </p>
          <textarea
            ref={field}
            rows={4}
            aria-label={t('standardPages:translation.placeholder')}
            placeholder={t('standardPages:translation.placeholder')}
            disabled={steps.isMovingOn}
            value={draft}
            onChange={(event) =>
              setDraft({
                visit: steps.visit,
                answer: event.target.value,
                feedback: isCurrent ? feedback : undefined,
              })
            }
            onKeyDown={(event) => {
              if (event.key === 'Enter' && !event.nativeEvent.isComposing) event.preventDefault()
            }}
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
            <Button className="grow" disabled={steps.isMovingOn || !draft.trim()} onClick={check}>
              {t(
                steps.isMovingOn
                  ? 'standardPages:translation.checking'
                  : 'standardPages:translation.check',
              )}
            </Button>
          </div>
        </section>
        <aside className="space-y-4">
          <div className="min-h-24 space-y-3 rounded-2xl bg-white p-4 shadow-sm">
            {hint?.hint && (
              <p>
                <b className="block">Gợi ý:</b> {hint.hint}
              </p>
            )}
            {hint?.explanation && (
              <p>
                <b className="block">Giải thích:</b> {hint.explanation}
              </p>
            )}
          </div>
          <Feedback feedback={isCurrent ? feedback : undefined} />
        </aside>
      </div>
    </>
  )
}
