import { useEffect, useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { addressOf } from '@/addresses'
import { toArray } from '@/api/responses'
import { recoverLostResponse, withTimeout } from '@/api/request'
import { useIssueReporting } from '@/learner/activity-kit/IssueReporting'
import type { Exam, ExamAttempt } from '@/records/exam'
import { useAction } from '@/ui/action'
import { Button, buttonClass } from '@/ui/Button'
import { useIsPageOpen, useNavigateIfOpen } from '@/ui/navigation'
import { Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import {
  deleteStartRequest,
  isNewAttempt,
  setNewAttempt,
  storeStartRequest,
  storeStartTime,
} from './countdown'
import { Card } from './ExamFrame'
import { fetchExam, startExam } from './service'

const isRunning = ({ status }: ExamAttempt) => status === 'in_progress'

interface ExamIntroProps {
  exam: Exam
  /** Sorted from newest to oldest. */
  attempts: ExamAttempt[]
}

/** Shows the exam's rules and the latest result, with a button that starts or continues an attempt. */
export function ExamIntro({ exam, attempts }: ExamIntroProps) {
  const navigateIfOpen = useNavigateIfOpen()
  const isPageOpen = useIsPageOpen()
  const examId = exam.id
  const [hasStartFailed, setStartFailed] = useState(false)
  const [startedAttemptId, setStartedAttemptId] = useState<number>()
  const lesson = useSearchParams()[0].get('lesson')
  /** Keeps the lesson's id in the address, because problem reports contain it. */
  const getAttemptAddress = (attemptId: number) =>
    addressOf('examAttempt', { examId, attemptId }, { lesson })
  const [start, isStarting] = useAction(async () => {
    const fetchAttempts = async () =>
      toArray((await fetchExam(examId, { requireFresh: true })).data.attempts)
    try {
      // The learner may have started the exam on another device since this page was loaded.
      const check = fetchAttempts()
      const latestAttempts = await withTimeout(check, 2000).catch(() => undefined)
      if (!isPageOpen()) return
      const attemptFromElsewhere = latestAttempts?.find(isRunning)
      if (!attemptFromElsewhere) storeStartRequest(examId)
      const attempt =
        attemptFromElsewhere ??
        (await startExam(examId).then(
          ({ data }) => data,
          recoverLostResponse(async () => (await fetchAttempts()).find(isRunning)),
        ))
      // Only a new attempt starts now. An attempt from another device keeps its start time from the server.
      if (!attemptFromElsewhere && exam.duration) {
        // On a slow network, the check may have ended during the start.
        const attemptsBefore = await withTimeout(check, 0).catch(() => undefined)
        const wasMissing = attemptsBefore?.every(({ id }) => id !== attempt.id)
        if (wasMissing || isNewAttempt(attempt, exam.duration)) {
          storeStartTime(attempt.id)
          if (isPageOpen()) setNewAttempt(attempt.id)
        } else deleteStartRequest(examId)
      }
      setStartedAttemptId(attempt.id)
    } catch {
      setStartFailed(true)
    }
  })
  const { isReporting } = useIssueReporting()
  useEffect(() => {
    // Opening the exam would close a problem report and lose its text.
    if (startedAttemptId && !isReporting) navigateIfOpen(getAttemptAddress(startedAttemptId))
    // oxlint-disable-next-line react/exhaustive-deps -- when the exam has started or the report was closed
  }, [startedAttemptId, isReporting])
  const latestCompleted = attempts.find(({ status }) => status === 'completed')
  const runningAttempt = attempts.find(isRunning)

  if (hasStartFailed) {
    return <Notice kind="error">Không thể bắt đầu bài thi. Vui lòng thử lại sau.</Notice>
  }
  return (
    <>
      <Card>
        <h1 className="text-2xl font-bold">{exam.title}</h1>
        {exam.description && <p className="text-slate-600">{exam.description}</p>}
      </Card>
      <Card title="Thông tin bài thi">
        <dl className="divide-y divide-line sideways:flex sideways:justify-between sideways:divide-y-0">
          <Fact label="Thời gian:">
            {exam.duration ? `${Math.floor(exam.duration / 60)} phút` : 'Không giới hạn'}
          </Fact>
          <Fact label="Số câu hỏi:">{exam.questions_count || 'Chưa xác định'}</Fact>
          <Fact label="Điểm đạt:">{exam.passing_score}%</Fact>
        </dl>
      </Card>
      {latestCompleted && <LatestResult {...latestCompleted} />}
      {runningAttempt && (
        <Link
          to={getAttemptAddress(runningAttempt.id)}
          className={buttonClass('primary', 'w-full')}
        >
          Tiếp tục làm bài
        </Link>
      )}
      {!runningAttempt && (
        <div className="sticky bottom-0 mt-auto bg-ground py-3">
          {isStarting || startedAttemptId ? (
            <Loading label="Đang bắt đầu bài thi..." className="" />
          ) : (
            <Button className="w-full" onClick={start}>
              🚀 Bắt đầu làm bài
            </Button>
          )}
        </div>
      )}
    </>
  )
}

const Fact = ({ label, children }: { label: string; children: React.ReactNode }) => (
  <div className="flex justify-between gap-3 py-2.5">
    <dt className="text-slate-600">{label}</dt>
    <dd className="font-semibold">{children}</dd>
  </div>
)

const LatestResult = ({ score, max_score, score_percentage, is_passed }: ExamAttempt) => (
  <Card title="Kết quả gần nhất">
    <div className="flex flex-wrap items-center gap-4">
      <span className="flex size-20 items-center justify-center rounded-full border-4 border-brand text-lg font-bold">
        {score_percentage}%
      </span>
      <span>
        {score}/{max_score} điểm
      </span>
      <span
        className={`rounded-full px-3 py-1 text-sm font-semibold ${is_passed ? 'bg-green-100 text-green-800' : 'bg-red-100 text-red-800'}`}
      >
        {is_passed ? '✓ Đạt' : '✗ Chưa đạt'}
      </span>
    </div>
  </Card>
)
