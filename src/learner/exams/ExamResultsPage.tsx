import { useParams } from 'react-router'
import { addressOf } from '@/addresses'
import { statusOf } from '@/api/request'
import { useLoaded } from '@/ui/useLoaded'
import { Notice } from '@/ui/Notice'
import { EmptyState, Loading } from '@/ui/states'
import { ExamFrame } from './ExamFrame'
import { ExamResultsView } from './ExamResultsView'
import { fetchExamResults } from './service'

export default function ExamResultsPage() {
  const { examId = '', attemptId = '' } = useParams()
  const { data, loading, failure } = useLoaded(attemptId, fetchExamResults)
  return (
    <ExamFrame backButton={{ label: 'Trở về', fallbackAddress: addressOf('exam', { examId }) }}>
      {loading ? (
        <Loading />
      ) : failure && statusOf(failure) !== 404 ? (
        <Notice kind="error">Không thể tải kết quả bài thi. Vui lòng thử lại sau.</Notice>
      ) : data?.data ? (
        <ExamResultsView key={attemptId} result={data.data} />
      ) : (
        <EmptyState title="Không có kết quả nào cho lần thử này." />
      )}
    </ExamFrame>
  )
}
