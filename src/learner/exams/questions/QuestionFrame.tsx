import { LoaderCircle } from 'lucide-react'
import type { ReactNode, Ref } from 'react'
import { Button } from '@/ui/Button'
import { Form } from '@/ui/Form'
import { AnswerFeedback } from './AnswerFeedback'
import { Sound } from './sounds'
import type { QuestionProps } from './useAnswerDraft'

interface QuestionFrameProps extends QuestionProps {
  draft: { error: string; submit: () => Promise<void> }
  heading?: string
  instruction: string
  /** Whether to show the question's sound and picture above the answer. */
  hasMedia?: boolean
  /** Shown above `children`, or beside them on a phone that is held sideways. */
  above?: ReactNode
  /** The fields of the form. */
  children: ReactNode
  button?: {
    label?: ReactNode
    busyLabel?: string
    disabled?: boolean
    ref?: Ref<HTMLButtonElement>
  }
  /** The headings of the feedback. */
  verdicts?: [right: string, wrong: string]
  /** Shown below the feedback, such as the correct answer. */
  extraFeedback?: ReactNode
}

/** Renders what all types of questions share: instruction, media, error message, submit button and feedback. */
export function QuestionFrame({
  question: { audio_path, image_path },
  draft: { error, submit },
  disabled,
  isSending,
  userAnswer,
  heading,
  instruction,
  hasMedia,
  above,
  children,
  button: {
    label = 'Gửi câu trả lời',
    busyLabel = 'Đang gửi...',
    disabled: isIncomplete,
    ref,
  } = {},
  verdicts,
  extraFeedback,
}: QuestionFrameProps) {
  return (
    <div className="grid gap-4 wrap-anywhere whitespace-pre-line low:gap-3 sideways:grid-cols-2 sideways:gap-6">
      <div className="space-y-4 low:space-y-3">
        {heading && <h2 className="text-xl font-semibold">{heading}</h2>}
        <p className="text-slate-600">{instruction}</p>
        {hasMedia && audio_path && <Sound src={audio_path} />}
        {hasMedia && image_path && (
          <img
            src={image_path}
            alt="Question visual"
            className="mx-auto max-h-64 rounded-xl low:max-h-32"
          />
        )}
        {above}
      </div>
      <div className="space-y-4 low:space-y-3">
        <Form
          // Don't return the promise. `Form` would lock the fields, and the learner couldn't stop a recording
          // while the previous one is being sent.
          onSubmit={() => void submit()}
          className="space-y-4 empty:hidden low:space-y-3"
        >
          {children}
          {error && (
            <p role="alert" className="text-red-700">
              {error}
            </p>
          )}
          {!disabled && (
            <Button ref={ref} type="submit" disabled={isIncomplete || isSending} className="w-full">
              {isSending && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
              {isSending ? busyLabel : label}
            </Button>
          )}
        </Form>
        {userAnswer && (
          <AnswerFeedback answer={userAnswer} verdicts={verdicts}>
            {extraFeedback}
          </AnswerFeedback>
        )}
      </div>
    </div>
  )
}

/** Takes the place of a question that can't be shown. */
export const Warning = ({ children }: { children: ReactNode }) => (
  <p className="rounded-xl border border-amber-300 bg-amber-50 p-4 text-amber-900">{children}</p>
)
