import { Check } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { useTranslation } from '@/i18n'
import type { ExamQuestionOption } from '@/records/exam'
import { tileInput } from '@/ui/fields'
import { toast } from '@/ui/toast'
import { useSounds } from '@/ui/useSounds'
import { QuestionFrame } from './QuestionFrame'
import { PlayButton } from './sounds'
import { type QuestionProps, useAnswer } from './useAnswerDraft'

interface ChoiceQuestionProps extends QuestionProps {
  heading?: string
  instruction: string
  /** Stands above the options. */
  children?: ReactNode
  /** Whether an option without a type is no text to read. */
  areSounds?: boolean
  /** How the feedback names the right options, and one that is a sound. */
  correct?: { heading: string; sound: string }
  extras?: ReactNode
}

/** One of several options, each a text, a picture or a sound. */
export function ChoiceQuestion({
  heading,
  instruction,
  children,
  areSounds,
  correct = { heading: 'Đáp án đúng:', sound: 'Nghe đáp án đúng' },
  extras,
  ...props
}: ChoiceQuestionProps) {
  const { question, userAnswer, disabled } = props
  const options = question.options ?? []
  const name = useId()
  const { t } = useTranslation()
  const sounds = useSounds(() => toast.error(t('common:player.failed')))
  const work = useAnswer(props, userAnswer?.selected_options?.[0], (id) =>
    id === undefined ? 'Vui lòng chọn một đáp án' : { selected_options: [id] },
  )

  const shown = ({ content, content_type }: ExamQuestionOption, sound: string) => {
    if (content_type === 'audio' || (areSounds && !content_type)) return sound
    if (content_type !== 'image') return content
    return <img src={content ?? ''} alt={sound} className="max-h-40 rounded-lg" />
  }
  const playButton = ({ content, content_type }: ExamQuestionOption, label: string) =>
    content_type === 'audio' &&
    content && (
      <PlayButton
        isPlaying={sounds.current === content}
        label={label}
        onClick={() => sounds.playAlone(content)}
      />
    )

  return (
    <QuestionFrame
      {...props}
      work={work}
      heading={heading}
      instruction={instruction}
      extras={
        <>
          {!userAnswer?.is_correct && (
            <>
              <p className="font-medium">{correct.heading}</p>
              <ul className="list-inside list-disc space-y-2">
                {options
                  .filter((option) => option.is_correct)
                  .map((option) => (
                    <li key={option.id}>
                      <span className="inline-flex items-center gap-2 align-middle">
                        {playButton(option, correct.sound)}
                        {shown(option, correct.sound)}
                      </span>
                    </li>
                  ))}
              </ul>
            </>
          )}
          {extras}
        </>
      }
    >
      {children}
      <div role="radiogroup" aria-label={instruction} className="space-y-2">
        {options.map((option, i) => {
          const isChosen = String(work.answer) === String(option.id)
          const place = `Lựa chọn ${option.order || i + 1}`
          return (
            <div
              key={option.id}
              className={`relative flex items-center gap-2 rounded-xl border-2 pr-2 ${isChosen ? 'border-blue-600 bg-blue-50' : 'border-line bg-white'}`}
            >
              <label className="flex min-h-12 grow items-center rounded-xl gap-3 px-3 py-2">
                <input
                  type="radio"
                  name={name}
                  checked={isChosen}
                  disabled={disabled}
                  onChange={() => work.change(option.id)}
                  className={tileInput}
                />
                <span
                  aria-hidden
                  className={`inline-flex size-6 shrink-0 items-center justify-center rounded-full border-2 ${isChosen ? 'border-blue-600 bg-blue-600 text-white' : 'border-field'}`}
                >
                  {isChosen && <Check className="size-4" />}
                </span>
                {shown(option, place)}
              </label>
              {playButton(option, `Nghe ${place.toLowerCase()}`)}
            </div>
          )
        })}
      </div>
    </QuestionFrame>
  )
}
