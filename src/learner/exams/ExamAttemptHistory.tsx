import { Link } from 'react-router'
import { addressOf } from '@/addresses'
import { type ExamAttempt, formatScore } from '@/records/exam'
import { buttonClass } from '@/ui/Button'
import { formatClock } from '@/ui/formatClock'
import { EmptyState } from '@/ui/states'
import { createTimeFormatter } from '@/ui/times'

interface ExamAttemptHistoryProps {
  examId: string
  /** Sorted from newest to oldest. */
  attempts: ExamAttempt[]
}

export function ExamAttemptHistory({ examId, attempts }: ExamAttemptHistoryProps) {
  if (!attempts.length) return <EmptyState title="You haven't attempted this exam yet." />
  const headers = ['Attempt', 'Date', 'Score', 'Time Spent', 'Status', 'Actions']
  return (
    <>
      <h1 className="text-2xl font-bold">Exam Attempt History</h1>
      <div className="overflow-x-auto rounded-2xl border border-line bg-white">
        <table className="w-full text-left text-sm">
          <thead className="bg-slate-100">
            <tr>
              {headers.map((header) => (
                <th key={header} className="px-4 py-3 whitespace-nowrap">
                  {header}
                </th>
              ))}
            </tr>
          </thead>
          <tbody className="divide-y divide-line">
            {attempts.map((attempt, i) => (
              <Row
                key={attempt.id}
                examId={examId}
                attempt={attempt}
                attemptNumber={attempts.length - i}
              />
            ))}
          </tbody>
        </table>
      </div>
      <Link to={addressOf('exam', { examId })} className={buttonClass('secondary', 'self-start')}>
        Back to Exam
      </Link>
    </>
  )
}

const statusClasses = {
  Passed: 'bg-green-100 text-green-800',
  Failed: 'bg-red-100 text-red-800',
  'In Progress': 'bg-amber-100 text-amber-900',
  Abandoned: 'bg-slate-200 text-slate-800',
}

function getStatusLabel({ status, is_passed }: ExamAttempt): keyof typeof statusClasses {
  if (status === 'completed') return is_passed ? 'Passed' : 'Failed'
  return status === 'in_progress' ? 'In Progress' : 'Abandoned'
}

const formatDate = createTimeFormatter((time) => time.toLocaleDateString(), '')
const formatTime = createTimeFormatter((time) => time.toLocaleTimeString(), '')

interface RowProps {
  examId: string
  attempt: ExamAttempt
  attemptNumber: number
}

function Row({ examId, attempt, attemptNumber }: RowProps) {
  const { id: attemptId, status, started_at, time_spent } = attempt
  const statusLabel = getStatusLabel(attempt)
  const addressParams = { examId, attemptId }
  return (
    <tr className="[&>td]:px-4 [&>td]:py-3 [&>td]:whitespace-nowrap">
      <td>#{attemptNumber}</td>
      <td>
        {formatDate(started_at)}
        <br />
        {formatTime(started_at)}
      </td>
      <td>{status === 'completed' ? formatScore(attempt) : statusLabel}</td>
      <td>{time_spent ? formatClock(time_spent) : '--:--'}</td>
      <td>
        <span
          className={`rounded-full px-2.5 py-1 text-xs font-semibold ${statusClasses[statusLabel]}`}
        >
          {statusLabel}
        </span>
      </td>
      <td>
        {status === 'completed' ? (
          <Link
            to={addressOf('examResults', addressParams)}
            className="font-semibold text-link underline"
          >
            View Results
          </Link>
        ) : status === 'in_progress' ? (
          <Link
            to={addressOf('examAttempt', addressParams)}
            className="font-semibold text-link underline"
          >
            Continue
          </Link>
        ) : (
          <span className="text-slate-600">N/A</span>
        )}
      </td>
    </tr>
  )
}
