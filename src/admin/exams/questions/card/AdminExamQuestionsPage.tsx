import { Plus } from 'lucide-react'
import { useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { ExamBackLink } from '@/admin/exams/frame'
import { toEditableList } from '@/admin/kit/editableList'
import { useOpening } from '@/admin/kit/opening'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { PageTitle } from '@/admin/kit/parts'
import { fetchAdminExam } from '@/admin/records/exam/service'
import { wait } from '@/ui/action'
import { Button } from '@/ui/Button'
import { LoadFailure } from '@/admin/kit/LoadFailure'
import { useNavigateIfOpen } from '@/ui/navigation'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { useLoaded } from '@/ui/useLoaded'
import { dialogLacksAnswer } from '../options/optionRules'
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
  const navigateIfOpen = useNavigateIfOpen()
  const [editing, openQuestion] = useOpening<AdminExamQuestion | undefined>()
  const [deleting, openDeleteDialog] = useOpening<AdminExamQuestion>()
  if (!examResponse.data) {
    return examResponse.loading ? (
      <Loading />
    ) : (
      <LoadFailure retry={examResponse.reload}>
        Failed to load exam data. Please try again later.
      </LoadFailure>
    )
  }
  const { exam } = examResponse.data.data
  const questions = list.data?.data
  const questionList = toEditableList(list, 'data')

  return (
    <>
      <ExamBackLink to={adminAddresses.exams} label="Quay lại danh sách bài kiểm tra" />
      <PageTitle
        title={`${exam.title} - Câu hỏi`}
        text={`${questions ? `${questions.length} câu hỏi | ` : ''}Điểm đạt: ${exam.passing_score}%`}
      >
        <Button onClick={() => openQuestion(undefined)}>
          <Plus aria-hidden className="size-5" /> Thêm câu hỏi
        </Button>
      </PageTitle>
      {questions ? (
        <ExamQuestionList
          examId={examId}
          questions={questions}
          onEdit={openQuestion}
          onDelete={openDeleteDialog}
          onAddQuestion={() => openQuestion(undefined)}
          questionList={questionList}
        />
      ) : list.loading ? (
        <Loading />
      ) : (
        <LoadFailure retry={list.reload}>
          Không thể tải dữ liệu bài kiểm tra. Vui lòng thử lại sau.
        </LoadFailure>
      )}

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
            onSaved={async (question) => {
              onSaved(question)
              if (!record && dialogLacksAnswer(question.type)) {
                await wait(100) // the list first scrolls to the question, so that it is in view after the return
                navigateIfOpen(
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
        remove={({ id }) => deleteAdminExamQuestion(examId, id)}
        errorText="Không thể xóa câu hỏi. Vui lòng thử lại sau."
        showError={(text, failure) => {
          console.error('Failed to delete question:', failure)
          toast.error(text)
        }}
      />
    </>
  )
}
