import { Clock, LoaderCircle } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { addressOf } from '@/addresses'
import { withTimeout, serverMessage, statusOf } from '@/api/request'
import { useIssueReporting } from '@/learner/activity-kit/IssueReporting'
import { isDialogOpen } from '@/learner/activity-kit/shortcuts'
import { courseService } from '@/offline/courseService'
import type { ExamAttempt, ExamQuestion } from '@/records/exam'
import { refreshLevel } from '@/session/gamification'
import { useAction, useDelayedAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { formatMinutes } from '@/ui/formatMinutes'
import { useRetryOnline } from '@/ui/useLoaded'
import { Notice } from '@/ui/Notice'
import { toast } from '@/ui/toast'
import { forgetStart, useCountdown } from './countdown'
import { Card, ExamFrame } from './ExamFrame'
import { canBeAnswered } from './questions/answerable'
import { ExamQuestionView } from './questions/ExamQuestionView'
import { completeExamAttempt, fetchExamAttemptQuestions } from './service'
import type { RunningAttempt } from './types'
import { isFinal, useAnswers } from './useAnswers'

const failureText = (failure: unknown) => {
  const own = failure instanceof Error && failure.message
  return (
    serverMessage(failure) ||
    (own ? `Lỗi: ${own}` : 'Không thể hoàn thành bài thi. Vui lòng thử lại.')
  )
}

/** The attempt if it is handed in by now: on another device, or by a request whose answer got lost. */
async function findHandedIn(attemptId: number) {
  const answer = await withTimeout(fetchExamAttemptQuestions(attemptId)).catch(() => undefined)
  const attempt = answer?.data?.attempt
  return attempt?.status === 'completed' ? attempt : undefined
}

interface ExamAttemptRunnerProps {
  attempt: RunningAttempt
  questions: ExamQuestion[]
}

/** One attempt, question by question, until it is handed in by the learner or by the clock. */
export function ExamAttemptRunner({ attempt, questions }: ExamAttemptRunnerProps) {
  const navigate = useNavigate()
  const [index, setIndex] = useState(0)
  const question = questions[index]!
  const isLast = index === questions.length - 1
  const { answers, unsent, isSending, submit, sendUnsent, forgetUnsent } = useAnswers(
    attempt.id,
    questions,
  )
  const [withoutMicrophone, setWithoutMicrophone] = useState<number[]>([])

  const [failure, setFailure] = useState<unknown>()
  const [results, setResults] = useState<string>()
  const showResults = (result: ExamAttempt | null) => {
    const lesson_id = attempt.exam?.lesson_id
    if (result?.is_passed && lesson_id) {
      void courseService.rememberLesson({ lesson_id, study_time: result.time_spent ?? 0 })
      refreshLevel()
    }
    forgetStart(attempt.id)
    forgetUnsent()
    setResults(addressOf('examResults', { examId: attempt.exam_id, attemptId: attempt.id }))
  }
  const [complete, isCompleting] = useAction(async () => {
    setFailure(undefined)
    try {
      const leftOut = await sendUnsent()
      const { data } = await completeExamAttempt(attempt.id)
      if (leftOut) toast.error(leftOut)
      showResults(data)
    } catch (newest) {
      const result = await findHandedIn(attempt.id)
      if (result) return showResults(result)
      setFailure(newest)
      window.scrollTo(0, 0) // where it stands
    }
  })
  const { isReporting } = useIssueReporting()
  // The clock may hand in while the learner still writes a report.
  useEffect(() => {
    if (results && !isReporting) void navigate(results, { replace: true })
  }, [results, isReporting, navigate])
  const left = useCountdown(attempt, () => void complete())
  // Time that ran out without a network, or while the server was busy: the learner may have gone.
  const staleReason = left === 0 && !isFinal(failure) && failure
  useRetryOnline(staleReason, complete)
  useEffect(() => {
    const timer = staleReason ? setTimeout(complete, 30_000) : undefined
    return () => clearTimeout(timer)
  }, [staleReason, complete])

  const heading = useRef<HTMLHeadingElement>(null)
  useEffect(() => {
    window.scrollTo(0, 0)
  }, [index])
  const isAnswered = Boolean(answers[question.id])
  // Says which question is open now. An accepted answer has taken the button that sent it away, too.
  useEffect(() => {
    if (!isDialogOpen()) heading.current?.focus({ preventScroll: true })
  }, [index, isAnswered])

  const isDone =
    isAnswered ||
    unsent[question.id]?.foundNoNetwork ||
    !canBeAnswered(question) ||
    withoutMicrophone.includes(question.id)
  const canHandIn = left === 0 || (isLast && isDone)

  return (
    <ExamFrame
      report={{ lessonId: attempt.exam?.lesson_id }}
      middle={
        left !== null && (
          <span role="timer" className="flex items-center gap-2 text-lg font-semibold tabular-nums">
            <Clock aria-hidden className="size-5" /> {formatMinutes(left, 2)}
          </span>
        )
      }
    >
      {failure ? <Notice kind="error">{failureText(failure)}</Notice> : null}
      <h1 ref={heading} tabIndex={-1} className="sr-only">
        Câu hỏi {index + 1} / {questions.length}
      </h1>
      <Card>
        <ExamQuestionView
          question={question}
          userAnswer={answers[question.id]}
          disabled={isAnswered}
          isSending={isSending || isCompleting}
          unsent={unsent[question.id]}
          onSubmit={async (answer) => {
            try {
              await submit(question.id, answer)
              if (!isLast) setIndex(index + 1)
            } catch (refusal) {
              const result = statusOf(refusal) && (await findHandedIn(attempt.id))
              if (!result) throw refusal
              showResults(result)
            }
          }}
          onMicrophoneFailure={() => setWithoutMicrophone((ids) => [...ids, question.id])}
        />
      </Card>
      {/* At the bottom edge, so that it stays under the finger from question to question. */}
      <footer className="sticky bottom-0 z-10 -mx-3 mt-auto -mb-5 grid grid-cols-2 items-center gap-x-3 border-t border-line bg-ground px-3 pt-1 pb-3 sm:-mx-4 sm:grid-cols-[auto_minmax(0,1fr)_auto] sm:px-4">
        <Navigator {...{ questions, index, answers }} onOpen={setIndex} />
        <Button
          look="secondary"
          disabled={!index}
          onClick={() => setIndex(index - 1)}
          className="justify-self-start sm:order-first"
        >
          Trước
        </Button>
        {canHandIn ? (
          <HandInButton isWorking={isCompleting} onClick={complete} />
        ) : (
          <Button
            look="secondary"
            disabled={isLast}
            onClick={() => setIndex(index + 1)}
            className="justify-self-end"
          >
            Tiếp
          </Button>
        )}
      </footer>
    </ExamFrame>
  )
}

/**
 * Comes where "Tiếp" was. It takes no press in its first moments: the second one of a double click was meant for
 * the other button.
 */
function HandInButton({ isWorking, onClick }: { isWorking: boolean; onClick: () => void }) {
  const [isReady, setReady] = useState(false)
  useDelayedAction(true, 500, () => setReady(true))
  return (
    <Button disabled={!isReady || isWorking} onClick={onClick} className="justify-self-end">
      {isWorking && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
      {isWorking ? 'Đang nộp bài...' : 'Nộp bài'}
    </Button>
  )
}

interface NavigatorProps {
  questions: ExamQuestion[]
  index: number
  answers: Record<number, unknown>
  onOpen: (index: number) => void
}

/** Opens any question, answered or not. Many of them scroll sideways. */
function Navigator({ questions, index, answers, onOpen }: NavigatorProps) {
  const current = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    current.current?.scrollIntoView({ block: 'nearest', inline: 'center' })
  }, [index])
  return (
    <nav aria-label="Câu hỏi" className="flex gap-2 overflow-x-auto p-2 max-sm:col-span-2">
      {questions.map(({ id }, place) => {
        const isAnswered = Boolean(answers[id])
        const look =
          place === index
            ? 'scale-110 bg-blue-600 text-white'
            : isAnswered
              ? 'bg-green-700 text-white'
              : 'bg-slate-200 text-slate-800 hover:bg-slate-300'
        return (
          <button
            key={id}
            ref={place === index ? current : undefined}
            type="button"
            aria-current={place === index ? 'step' : undefined}
            onClick={() => onOpen(place)}
            className={`size-10 shrink-0 rounded-full font-semibold transition first:ml-auto last:mr-auto ${look}`}
          >
            {place + 1}
            {isAnswered && <span className="sr-only"> (đã trả lời)</span>}
          </button>
        )
      })}
    </nav>
  )
}
