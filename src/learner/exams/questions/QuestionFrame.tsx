import { LoaderCircle } from 'lucide-react'
import type { ReactNode, Ref } from 'react'
import { Button } from '@/ui/Button'
import { Form } from '@/ui/Form'
import { AnswerFeedback } from './AnswerFeedback'
import { Sound } from './sounds'
import type { QuestionProps } from './useAnswerDraft'

interface QuestionFrameProps extends QuestionProps {
  work: { error: string; submit: () => Promise<void> }
  heading?: string
  instruction: string
  /** Shows the question's own sound and picture. */
  hasMedia?: boolean
  /** The answer's controls. */
  children: ReactNode
  button?: {
    label?: ReactNode
    busy?: string
    disabled?: boolean
    ref?: Ref<HTMLButtonElement>
  }
  /** What a right and a wrong answer are called. */
  verdicts?: [right: string, wrong: string]
  /** What the feedback tells beyond the verdict. */
  extras?: ReactNode
}

/** What all questions have in common: instruction, media, error line, submit button and feedback. */
export function QuestionFrame({
  question: { audio_path, image_path },
  work: { error, submit },
  disabled,
  isSending,
  userAnswer,
  heading,
  instruction,
  hasMedia,
  children,
  button: { label = 'Gửi câu trả lời', busy = 'Đang gửi...', disabled: isIncomplete, ref } = {},
  verdicts,
  extras,
}: QuestionFrameProps) {
  return (
    <div className="space-y-4 wrap-anywhere">
      {heading && <h2 className="text-xl font-semibold">{heading}</h2>}
      <p className="text-slate-600">{instruction}</p>
      {hasMedia && audio_path && <Sound src={audio_path} />}
      {hasMedia && image_path && (
        <img src={image_path} alt="Question visual" className="mx-auto max-h-64 rounded-xl" />
      )}
      <Form onSubmit={submit} className="space-y-4">
        {children}
        {error && (
          <p role="alert" className="text-red-700">
            {error}
          </p>
        )}
        {!disabled && (
          <Button
            ref={ref}
            type="submit"
            disabled={isIncomplete || isSending}
            // The second press of a double click was meant for the question before.
            onClick={(event) => event.detail > 1 && event.preventDefault()}
            className="w-full"
          >
            {isSending && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
            {isSending ? busy : label}
          </Button>
        )}
      </Form>
      {userAnswer && (
        <AnswerFeedback answer={userAnswer} verdicts={verdicts}>
          {extras}
        </AnswerFeedback>
      )}
    </div>
  )
}
