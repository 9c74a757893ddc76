import { useParams } from 'react-router'
import { addressOf } from '@/addresses'
import { statusOf } from '@/api/request'
import { useLoaded } from '@/ui/useLoaded'
import { LoadFailure } from '@/ui/LoadFailure'
import { EmptyState, Loading } from '@/ui/states'
import { ExamFrame } from './ExamFrame'
import { ExamResultsView } from './ExamResultsView'
import { fetchExamResults } from './service'

export default function ExamResultsPage() {
  const { examId = '', attemptId = '' } = useParams()
  const { data, loading, failure, reload } = useLoaded(attemptId, fetchExamResults)
  const hasLoadFailed = failure && statusOf(failure) !== 404
  return (
    <ExamFrame backButton={{ label: 'Trở về', fallbackAddress: addressOf('exam', { examId }) }}>
      {loading && !hasLoadFailed ? (
        <Loading />
      ) : hasLoadFailed ? (
        <LoadFailure retry={reload} retryLabel="Thử lại" isRetrying={loading}>
          Không thể tải kết quả bài thi. Vui lòng thử lại sau.
        </LoadFailure>
      ) : data?.data ? (
        <ExamResultsView key={attemptId} result={data.data} />
      ) : (
        <EmptyState title="Không có kết quả nào cho lần thử này." />
      )}
    </ExamFrame>
  )
}
