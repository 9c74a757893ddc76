import { useParams } from 'react-router'
import { addressOf } from '@/addresses'
import { toArray } from '@/api/responses'
import { useLoaded } from '@/ui/useLoaded'
import { Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import { ExamAttemptHistory } from './ExamAttemptHistory'
import { ExamFrame } from './ExamFrame'
import { fetchExam } from './service'

export default function ExamHistoryPage() {
  const { examId = '' } = useParams()
  const { data, loading, failure } = useLoaded(examId, fetchExam)
  if (failure && !loading) {
    return (
      <ExamFrame lang="en">
        <Notice kind="error">Failed to load exam history. Please try again later.</Notice>
      </ExamFrame>
    )
  }
  return (
    <ExamFrame
      lang="en"
      backButton={{ label: 'Back', fallbackAddress: addressOf('exam', { examId }) }}
    >
      {loading ? (
        <Loading />
      ) : (
        <ExamAttemptHistory examId={examId} attempts={toArray(data?.data.attempts)} />
      )}
    </ExamFrame>
  )
}
