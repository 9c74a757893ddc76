import { useState } from 'react'
import { Link, useNavigate } from 'react-router'
import { addressOf } from '@/addresses'
import { toArray } from '@/api/responses'
import { recoverLostResponse } from '@/api/request'
import type { Exam, ExamAttempt } from '@/records/exam'
import { useAction } from '@/ui/action'
import { Button, buttonClass } from '@/ui/Button'
import { Notice } from '@/ui/Notice'
import { markExamStartedOnDevice } from './countdown'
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
  const navigate = useNavigate()
  const examId = exam.id
  const [hasStartFailed, setStartFailed] = useState(false)
  const [start, isStarting] = useAction(async () => {
    if (exam.duration) markExamStartedOnDevice(examId)
    try {
      const attempt = await startExam(examId).then(
        ({ data }) => data,
        recoverLostResponse(async () =>
          toArray((await fetchExam(examId)).data.attempts).find(isRunning),
        ),
      )
      await navigate(addressOf('examAttempt', { examId, attemptId: attempt.id }))
    } catch {
      setStartFailed(true)
    }
  })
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
          to={addressOf('examAttempt', { examId, attemptId: runningAttempt.id })}
          className={buttonClass('primary', 'w-full')}
        >
          Tiếp tục làm bài
        </Link>
      )}
      {!runningAttempt && !isStarting && (
        <div className="sticky bottom-0 mt-auto bg-ground py-3">
          <Button className="w-full" onClick={start}>
            🚀 Bắt đầu làm bài
          </Button>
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
