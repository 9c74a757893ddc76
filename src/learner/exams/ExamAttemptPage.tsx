import { useEffect } from 'react'
import { Link, Navigate, useParams } from 'react-router'
import { addressOf, addresses } from '@/addresses'
import { toArray } from '@/api/responses'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { buttonClass } from '@/ui/Button'
import { LoadFailure } from '@/ui/LoadFailure'
import { useLoadedOnce } from '@/ui/useLoaded'
import { EmptyState, Loading } from '@/ui/states'
import { setNewAttempt } from './countdown'
import { ExamAttemptRunner } from './ExamAttemptRunner'
import { ExamFrame } from './ExamFrame'
import { fetchExamAttemptQuestions } from './service'

function ExamAttemptPage() {
  const { attemptId = '' } = useParams()
  const { data, loading, failure, reload } = useLoadedOnce(attemptId, fetchExamAttemptQuestions)
  const attempt = data?.data?.attempt
  const questions = toArray(data?.data?.questions)
  // If the learner leaves a new attempt and opens it again, its time must not start again.
  useEffect(() => () => setNewAttempt(undefined), [])

  if (!loading && !failure && attempt && questions.length) {
    if (attempt.status === 'completed') {
      const results = addressOf('examResults', { examId: attempt.exam_id, attemptId })
      return <Navigate to={results} replace />
    }
    return <ExamAttemptRunner key={attempt.id} attempt={attempt} questions={questions} />
  }
  return (
    <ExamFrame reportButton={{ lessonId: attempt?.exam?.lesson_id }}>
      {loading && !failure ? (
        <Loading label="Đang tải câu hỏi..." />
      ) : failure ? (
        <LoadFailure retry={reload} retryLabel="Thử lại" isRetrying={loading}>
          Không thể tải câu hỏi. Vui lòng thử lại sau.
        </LoadFailure>
      ) : (
        <EmptyState title="Không có câu hỏi nào" />
      )}
      {!loading && (
        <Link to={addresses.home} className={buttonClass('secondary', 'self-center')}>
          Về trang chủ
        </Link>
      )}
    </ExamFrame>
  )
}
export default lessonPage(ExamAttemptPage)
