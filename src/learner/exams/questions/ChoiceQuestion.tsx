import { Check } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { useTranslation } from '@/i18n'
import type { ExamQuestionOption } from '@/records/exam'
import { tileInputClass } from '@/ui/fields'
import { toast } from '@/ui/toast'
import { useSounds } from '@/ui/useSounds'
import { getOptions } from './answerable'
import { QuestionFrame } from './QuestionFrame'
import { PlayButton } from './sounds'
import { type QuestionProps, useAnswerDraft } from './useAnswerDraft'

interface ChoiceQuestionProps extends QuestionProps {
  heading?: string
  instruction: string
  children: ReactNode
  /** Whether options without a `content_type` are sounds instead of texts. */
  hasSoundOptions?: boolean
  /** Texts for the list of correct options that follows a wrong answer. */
  correctLabels?: { heading: string; playButton: string }
  extraFeedback?: ReactNode
}

/** Lets the learner choose one option. An option is a text, a picture or a sound. */
export function ChoiceQuestion({
  heading,
  instruction,
  children,
  hasSoundOptions,
  correctLabels = { heading: 'Đáp án đúng:', playButton: 'Nghe đáp án đúng' },
  extraFeedback,
  ...props
}: ChoiceQuestionProps) {
  const { question, userAnswer, disabled } = props
  const options = getOptions(question)
  const name = useId()
  const { t } = useTranslation()
  const sounds = useSounds(() => toast.error(t('common:player.failed')))
  const draft = useAnswerDraft(props, userAnswer?.selected_options?.[0], (id) =>
    id === undefined ? 'Vui lòng chọn một đáp án' : { selected_options: [id] },
  )

  const renderOption = ({ content, content_type }: ExamQuestionOption, mediaLabel: string) => {
    if (content_type === 'audio' || (hasSoundOptions && !content_type)) return mediaLabel
    if (content_type !== 'image') return content
    return <img src={content ?? ''} alt={mediaLabel} className="max-h-40 rounded-lg" />
  }
  const renderPlayButton = ({ content, content_type }: ExamQuestionOption, label: string) =>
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
      draft={draft}
      heading={heading}
      instruction={instruction}
      above={children}
      extraFeedback={
        <>
          {!userAnswer?.is_correct && (
            <>
              <p className="font-medium">{correctLabels.heading}</p>
              <ul className="list-inside list-disc space-y-2">
                {options
                  .filter((option) => option.is_correct)
                  .map((option) => (
                    <li key={option.id}>
                      <span className="inline-flex items-center gap-2 align-middle">
                        {renderPlayButton(option, correctLabels.playButton)}
                        {renderOption(option, correctLabels.playButton)}
                      </span>
                    </li>
                  ))}
              </ul>
            </>
          )}
          {extraFeedback}
        </>
      }
    >
      <div role="radiogroup" aria-label={instruction} className="space-y-2">
        {options.map((option, i) => {
          const isChosen = String(draft.answer) === String(option.id)
          const optionLabel = `Lựa chọn ${option.order || i + 1}`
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
                  onChange={() => draft.change(option.id)}
                  className={tileInputClass}
                />
                <span
                  aria-hidden
                  className={`inline-flex size-6 shrink-0 items-center justify-center rounded-full border-2 ${isChosen ? 'border-blue-600 bg-blue-600 text-white' : 'border-field'}`}
                >
                  {isChosen && <Check className="size-4" />}
                </span>
                {renderOption(option, optionLabel)}
              </label>
              {renderPlayButton(option, `Nghe ${optionLabel.toLowerCase()}`)}
            </div>
          )
        })}
      </div>
    </QuestionFrame>
  )
}
