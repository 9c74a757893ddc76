import { Navigate, useParams } from 'react-router'
import { addressOf } from '@/addresses'
import { toArray } from '@/api/responses'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { useLoaded } from '@/ui/useLoaded'
import { Notice } from '@/ui/Notice'
import { EmptyState, Loading } from '@/ui/states'
import { ExamAttemptRunner } from './ExamAttemptRunner'
import { ExamFrame } from './ExamFrame'
import { fetchExamAttemptQuestions } from './service'

function ExamAttemptPage() {
  const { attemptId = '' } = useParams()
  const { data, loading, failure } = useLoaded(attemptId, fetchExamAttemptQuestions)
  const attempt = data?.data?.attempt
  const questions = toArray(data?.data?.questions)

  if (!loading && !failure && attempt && questions.length) {
    if (attempt.status === 'completed') {
      const results = addressOf('examResults', { examId: attempt.exam_id, attemptId })
      return <Navigate to={results} replace />
    }
    return <ExamAttemptRunner key={attempt.id} attempt={attempt} questions={questions} />
  }
  return (
    <ExamFrame reportButton={{ lessonId: attempt?.exam?.lesson_id }}>
      {loading ? (
        <Loading label="Đang tải câu hỏi..." />
      ) : failure ? (
        <Notice kind="error">Không thể tải câu hỏi. Vui lòng thử lại sau.</Notice>
      ) : (
        <EmptyState title="Không có câu hỏi nào" />
      )}
    </ExamFrame>
  )
}
export default lessonPage(ExamAttemptPage)
