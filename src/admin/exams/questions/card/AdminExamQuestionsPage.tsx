import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { BackLink, ErrorBanner } from '@/admin/exams/frame'
import { toEditableList, useOpening } from '@/admin/kit/actions'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { PageTitle } from '@/admin/kit/parts'
import { fetchAdminExam } from '@/admin/records/exam/service'
import { Button } from '@/ui/Button'
import { useLoaded } from '@/ui/useLoaded'
import { Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import { useNavigateIfOpen } from '@/ui/navigation'
import { needsQuestionPage } from '../options/optionRules'
import { deleteAdminExamQuestion, fetchAdminExamQuestions } from '../service'
import type { AdminExamQuestion } from '../types'
import { ExamQuestionForm } from './ExamQuestionForm'
import { ExamQuestionList } from './ExamQuestionList'

export default function AdminExamQuestionsPage() {
  const { examId } = useParams()
  return <ExamQuestions key={examId} examId={examId!} />
}

function ExamQuestions({ examId }: { examId: string }) {
  const examResponse = useLoaded(examId, fetchAdminExam)
  const list = useLoaded(examId, fetchAdminExamQuestions)
  const navigateAfterSave = useNavigateIfOpen()
  const [error, setError] = useState('')
  const [editing, openForm] = useOpening<AdminExamQuestion | undefined>()
  const [deleting, openDeleteDialog] = useOpening<AdminExamQuestion>()
  // If the questions fail to load, the page still shows the exam, and new questions can be added.
  const isWaitingForQuestions = !list.data && !list.failure
  if (!examResponse.data || isWaitingForQuestions) {
    return examResponse.loading || isWaitingForQuestions ? (
      <Loading />
    ) : (
      <Notice kind="error">Failed to load exam data. Please try again later.</Notice>
    )
  }
  const { exam } = examResponse.data.data
  const questions = list.data?.data ?? []
  const questionList = toEditableList(list)
  const openQuestion = (question?: AdminExamQuestion) => {
    setError('')
    openForm(question)
  }

  return (
    <>
      <BackLink to={adminAddresses.exams} label="Quay lại danh sách bài kiểm tra" />
      <PageTitle
        title={`${exam.title} - Câu hỏi`}
        text={`${questions.length} câu hỏi | Điểm đạt: ${exam.passing_score}%`}
      >
        <Button onClick={() => openQuestion()}>
          <Plus aria-hidden className="size-5" /> Thêm câu hỏi
        </Button>
      </PageTitle>
      <ErrorBanner
        text={
          error || (list.failure ? 'Không thể tải dữ liệu bài kiểm tra. Vui lòng thử lại sau.' : '')
        }
      />
      <ExamQuestionList
        examId={examId}
        questions={questions}
        onEdit={openQuestion}
        onDelete={openDeleteDialog}
        onAddQuestion={() => openQuestion()}
        questionList={questionList}
      />

      <EditDialog
        opening={editing}
        list={questionList}
        title={(question) => (question ? 'Chỉnh sửa câu hỏi' : 'Thêm câu hỏi mới')}
      >
        {({ record, close, onSaved }) => (
          <ExamQuestionForm
            examId={examId}
            question={record}
            onCancel={close}
            onSaved={(question) => {
              onSaved(question)
              if (!record && needsQuestionPage(question.type)) {
                navigateAfterSave(
                  adminAddressOf('examQuestionEdit', { examId, questionId: question.id }),
                )
              }
            }}
          />
        )}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={questionList}
        title="Xóa câu hỏi"
        message={() => 'Bạn có chắc chắn muốn xóa câu hỏi này? Hành động này không thể hoàn tác.'}
        remove={async ({ id }) => {
          setError('')
          try {
            await deleteAdminExamQuestion(examId, id)
          } catch (failure) {
            console.error('Failed to delete question:', failure)
            setError('Không thể xóa câu hỏi. Vui lòng thử lại sau.')
            throw failure
          }
        }}
      />
    </>
  )
}
