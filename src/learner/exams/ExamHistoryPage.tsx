import { useParams } from 'react-router'
import { addressOf } from '@/addresses'
import { toArray } from '@/api/responses'
import { useLoaded } from '@/ui/useLoaded'
import { LoadFailure } from '@/ui/LoadFailure'
import { Loading } from '@/ui/states'
import { ExamAttemptHistory } from './ExamAttemptHistory'
import { ExamFrame } from './ExamFrame'
import { fetchExam } from './service'

export default function ExamHistoryPage() {
  const { examId = '' } = useParams()
  const { data, loading, failure, reload } = useLoaded(examId, fetchExam)
  if (failure) {
    return (
      <ExamFrame lang="en">
        <LoadFailure retry={reload} isRetrying={loading} retryLabel="Try again">
          Failed to load exam history. Please try again later.
        </LoadFailure>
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
