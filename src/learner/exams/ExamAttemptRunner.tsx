import { Clock, LoaderCircle } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { addressOf } from '@/addresses'
import { ApiFailure } from '@/api/client'
import { withTimeout, serverMessage, statusOf } from '@/api/request'
import { useIssueReporting } from '@/learner/activity-kit/IssueReporting'
import { useNextPictures } from '@/learner/activity-kit/nextPictures'
import { courseService } from '@/offline/courseService'
import type { ExamAttempt, ExamQuestion } from '@/records/exam'
import { refreshLevel } from '@/session/gamification'
import { useAction, useDelayedAction, useLatePressCheck } from '@/ui/action'
import { Button } from '@/ui/Button'
import { formatClock } from '@/ui/formatClock'
import { useRetry } from '@/ui/useLoaded'
import { isDialogOpen } from '@/ui/navigation'
import { Notice } from '@/ui/Notice'
import { toast } from '@/ui/toast'
import { clearStartTime, useCountdown } from './countdown'
import { Card, ExamFrame } from './ExamFrame'
import { canBeAnswered, getPictures } from './questions/answerable'
import { ExamQuestionView } from './questions/ExamQuestionView'
import { completeExamAttempt, fetchExamAttemptQuestions } from './service'
import type { RunningAttempt } from './types'
import { isFinalRefusal, useAnswers } from './useAnswers'

const getErrorText = (failure: unknown) => {
  // The message of an `ApiFailure` is a technical one in English.
  const ownMessage = failure instanceof Error && !(failure instanceof ApiFailure) && failure.message
  return (
    serverMessage(failure) ||
    (ownMessage ? `Lỗi: ${ownMessage}` : 'Không thể hoàn thành bài thi. Vui lòng thử lại.')
  )
}

/** Returns the attempt if it was handed in on another device or by a request whose response was lost. */
async function findCompletedAttempt(attemptId: number) {
  const response = await withTimeout(fetchExamAttemptQuestions(attemptId)).catch(() => undefined)
  const attempt = response?.data?.attempt
  return attempt?.status === 'completed' ? attempt : undefined
}

interface ExamAttemptRunnerProps {
  attempt: RunningAttempt
  questions: ExamQuestion[]
}

/** Shows the questions of a running attempt. When the time is over, the exam is handed in automatically. */
export function ExamAttemptRunner({ attempt, questions }: ExamAttemptRunnerProps) {
  const navigate = useNavigate()
  const [index, setIndex] = useState(0)
  const question = questions[index]!
  const isLast = index === questions.length - 1
  useNextPictures(questions.slice(index + 1, index + 2).flatMap(getPictures))
  const { answers, unsent, isSending, keep, submit, sendUnsentBeforeHandIn, clearUnsent } =
    useAnswers(attempt.id, questions)
  const [questionsWithoutMicrophone, setQuestionsWithoutMicrophone] = useState<number[]>([])

  const [failure, setFailure] = useState<unknown>()
  const [resultsAddress, setResultsAddress] = useState<string>()
  const endRecordingRef = useRef<() => Promise<unknown>>(null)
  const showResults = (completedAttempt: ExamAttempt | null) => {
    const lesson_id = attempt.exam?.lesson_id
    if (completedAttempt?.is_passed && lesson_id) {
      void courseService.rememberLesson({ lesson_id, study_time: completedAttempt.time_spent ?? 0 })
      refreshLevel()
    }
    clearStartTime(attempt)
    clearUnsent()
    setResultsAddress(addressOf('examResults', { examId: attempt.exam_id, attemptId: attempt.id }))
  }
  const [complete, isCompleting] = useAction(async () => {
    if (resultsAddress) return // the time ran out after the exam was handed in
    setFailure(undefined)
    let unsentMessage: string | undefined
    try {
      // A recorder that never ends must not keep the exam from being handed in.
      await withTimeout(Promise.resolve(endRecordingRef.current?.())).catch(() => {})
      unsentMessage = await sendUnsentBeforeHandIn()
      const { data } = await completeExamAttempt(attempt.id)
      showResults(data)
    } catch (newFailure) {
      const completedAttempt = await findCompletedAttempt(attempt.id)
      if (!completedAttempt) {
        setFailure(newFailure)
        // The error message is at the top of the page.
        return window.scrollTo(0, 0)
      }
      showResults(completedAttempt)
    }
    if (unsentMessage) toast.error(unsentMessage)
  })
  const { isReporting } = useIssueReporting()
  // The time can run out while the learner reports an issue. Show the results only after the learner has closed
  // the report's dialog.
  useEffect(() => {
    if (resultsAddress && !isReporting) void navigate(resultsAddress, { replace: true })
  }, [resultsAddress, isReporting, navigate])
  const secondsLeft = useCountdown(attempt, () => void complete())
  // Retry automatically after the time has run out, because the learner may have left the device.
  const retryReason = secondsLeft === 0 && !isFinalRefusal(failure) && failure
  useRetry(retryReason, complete)
  useEffect(() => {
    const timer = retryReason ? setTimeout(complete, 30_000) : undefined
    return () => clearTimeout(timer)
  }, [retryReason, complete])

  const { noteAutoAdvance, isLatePress } = useLatePressCheck()
  const openNext = () => {
    if (!isLatePress()) setIndex(index + 1)
  }

  const heading = useRef<HTMLHeadingElement>(null)
  useEffect(() => {
    window.scrollTo(0, 0)
  }, [index])
  const isAnswered = Boolean(answers[question.id])
  // Focus the heading, so that screen readers announce the question. Do it after an accepted answer too, because the
  // focused submit button disappears.
  useEffect(() => {
    if (!isDialogOpen()) heading.current?.focus({ preventScroll: true })
  }, [index, isAnswered])

  const stored = unsent[question.id]
  const canLeaveQuestion =
    isAnswered ||
    (stored?.hasAcceptedAnswer && !stored.work) || // answered before a reload, without a new draft
    stored?.canBeSkipped ||
    !canBeAnswered(question) ||
    questionsWithoutMicrophone.includes(question.id)
  // Earlier questions may be unanswered.
  const canHandIn = secondsLeft === 0 || (isLast && canLeaveQuestion)

  return (
    <ExamFrame
      reportButton={{ lessonId: attempt.exam?.lesson_id }}
      headerContent={
        secondsLeft !== null && (
          <span role="timer" className="flex items-center gap-2 text-lg font-semibold tabular-nums">
            <Clock aria-hidden className="size-5" /> {formatClock(secondsLeft, 2)}
          </span>
        )
      }
    >
      {failure ? <Notice kind="error">{getErrorText(failure)}</Notice> : null}
      <h1 ref={heading} tabIndex={-1} className="sr-only">
        Câu hỏi {index + 1} / {questions.length}
      </h1>
      <Card>
        <ExamQuestionView
          question={question}
          userAnswer={answers[question.id]}
          disabled={isAnswered}
          isSending={isSending || isCompleting}
          unsent={stored}
          onChange={(answer) => keep(question.id, answer)}
          onSubmit={async (answer) => {
            try {
              await submit(question.id, answer)
              if (isLast) return
              noteAutoAdvance()
              // On purpose the question after the answered one, also if the learner has opened another meanwhile.
              setIndex(index + 1)
            } catch (submitFailure) {
              const hasServerRefused = Boolean(statusOf(submitFailure))
              const completedAttempt = hasServerRefused && (await findCompletedAttempt(attempt.id))
              if (!completedAttempt) throw submitFailure
              showResults(completedAttempt)
            }
          }}
          endRecordingRef={endRecordingRef}
          onMicrophoneFailure={() => setQuestionsWithoutMicrophone((ids) => [...ids, question.id])}
        />
      </Card>
      {/* Sticky, so that the buttons keep their place when the next question has another height. */}
      <footer className="bottom-0 z-10 -mx-3 mt-auto -mb-5 grid grid-cols-2 items-center gap-x-3 border-t border-line bg-ground px-3 pt-1 pb-3 low:-mb-3 sm:-mx-4 sm:grid-cols-[auto_minmax(0,1fr)_auto] sm:px-4 [@media(min-height:44rem)]:sticky">
        <QuestionNavigation
          questions={questions}
          currentIndex={index}
          answers={answers}
          onOpen={setIndex}
        />
        <Button
          look="secondary"
          disabled={!index}
          onClick={() => setIndex(index - 1)}
          className="justify-self-start sm:order-first"
        >
          Trước
        </Button>
        {canHandIn ? (
          <HandInButton isHandingIn={isCompleting} onClick={complete} />
        ) : (
          <Button
            look="secondary"
            disabled={isLast}
            onClick={openNext}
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
 * Replaces the button "Tiếp" ("Next") at the end. The new button is disabled for half a second: just after an automatic
 * move to the last question, a press can still be meant for "Tiếp".
 */
function HandInButton({ isHandingIn, onClick }: { isHandingIn: boolean; onClick: () => void }) {
  const [isReady, setReady] = useState(false)
  useDelayedAction(true, 500, () => setReady(true))
  return (
    <Button disabled={!isReady || isHandingIn} onClick={onClick} className="justify-self-end">
      {isHandingIn && <LoaderCircle aria-hidden className="size-5 animate-spin" />}
      {isHandingIn ? 'Đang nộp bài...' : 'Nộp bài'}
    </Button>
  )
}

interface QuestionNavigationProps {
  questions: ExamQuestion[]
  currentIndex: number
  answers: Record<number, unknown>
  onOpen: (index: number) => void
}

function QuestionNavigation({ questions, currentIndex, answers, onOpen }: QuestionNavigationProps) {
  const currentButton = useRef<HTMLButtonElement>(null)
  useEffect(() => {
    currentButton.current?.scrollIntoView({ block: 'nearest', inline: 'center' })
  }, [currentIndex])
  return (
    // `relative`, because the hidden texts of the buttons would otherwise widen the page.
    <nav aria-label="Câu hỏi" className="relative flex gap-2 overflow-x-auto p-2 max-sm:col-span-2">
      {questions.map(({ id }, index) => {
        const isCurrent = index === currentIndex
        const isAnswered = Boolean(answers[id])
        const colorClass = isCurrent
          ? 'scale-110 bg-blue-600 text-white'
          : isAnswered
            ? 'bg-green-700 text-white'
            : 'bg-slate-200 text-slate-800 hover:bg-slate-300'
        return (
          <button
            key={id}
            ref={isCurrent ? currentButton : undefined}
            type="button"
            aria-current={isCurrent ? 'step' : undefined}
            onClick={() => onOpen(index)}
            className={`size-10 shrink-0 rounded-full font-semibold transition first:ml-auto last:mr-auto ${colorClass}`}
          >
            {index + 1}
            {isAnswered && <span className="sr-only"> (đã trả lời)</span>}
          </button>
        )
      })}
    </nav>
  )
}
