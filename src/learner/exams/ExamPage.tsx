import { useParams } from 'react-router'
import { addresses } from '@/addresses'
import { toArray } from '@/api/responses'
import { statusOf } from '@/api/request'
import { lessonPage } from '@/learner/activity-kit/lessonPage'
import { useLoaded } from '@/ui/useLoaded'
import { LoadFailure } from '@/ui/LoadFailure'
import { EmptyState, Loading } from '@/ui/states'
import { ExamFrame } from './ExamFrame'
import { ExamIntro } from './ExamIntro'
import { fetchExam } from './service'

function ExamPage() {
  const { examId = '' } = useParams()
  const { data, loading, failure, reload } = useLoaded(examId, fetchExam)
  const { exam, attempts } = data?.data ?? {}
  const hasLoadFailed = failure && statusOf(failure) !== 404
  return (
    <ExamFrame
      backButton={{ label: 'Quay lại', fallbackAddress: addresses.lessons }}
      reportButton={{ lessonId: exam?.lesson_id }}
    >
      {loading && !hasLoadFailed ? (
        <Loading label="Đang tải..." />
      ) : hasLoadFailed ? (
        <LoadFailure retry={reload} retryLabel="Thử lại" isRetrying={loading}>
          Không thể tải thông tin bài thi. Vui lòng thử lại sau.
        </LoadFailure>
      ) : exam ? (
        <ExamIntro key={exam.id} exam={exam} attempts={toArray(attempts)} />
      ) : (
        <EmptyState title="Không tìm thấy bài thi" />
      )}
    </ExamFrame>
  )
}
export default lessonPage(ExamPage)
