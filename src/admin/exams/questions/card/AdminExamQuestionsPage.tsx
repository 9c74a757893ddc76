import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { BackTo, Banner } from '@/admin/exams/frame'
import { editableRows, useOpening } from '@/admin/kit/actions'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { PageTitle } from '@/admin/kit/parts'
import { fetchAdminExam } from '@/admin/records/exam/service'
import { Button } from '@/ui/Button'
import { useLoaded } from '@/ui/useLoaded'
import { Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import { useNavigateAfterSave } from '@/ui/navigation'
import { isWrittenOnPage } from '../options/optionRules'
import { deleteAdminExamQuestion, fetchAdminExamQuestions } from '../service'
import type { AdminExamQuestion } from '../types'
import { ExamQuestionForm } from './ExamQuestionForm'
import { ExamQuestionList } from './ExamQuestionList'

export default function AdminExamQuestionsPage() {
  const { examId } = useParams()
  return <ExamQuestions key={examId} examId={examId!} />
}

function ExamQuestions({ examId }: { examId: string }) {
  const loaded = useLoaded(examId, fetchAdminExam)
  const list = useLoaded(examId, fetchAdminExamQuestions)
  const leadOn = useNavigateAfterSave()
  const [error, setError] = useState('')
  const [editing, openForm] = useOpening<AdminExamQuestion | undefined>()
  const [deleting, askToDelete] = useOpening<AdminExamQuestion>()
  // Without its questions the exam still shows, and can get new ones.
  const hasQuestions = Boolean(list.data ?? list.failure)
  if (!loaded.data || !hasQuestions) {
    return loaded.loading || !hasQuestions ? (
      <Loading />
    ) : (
      <Notice kind="error">Failed to load exam data. Please try again later.</Notice>
    )
  }
  const { exam } = loaded.data.data
  const questions = list.data?.data ?? []
  const rows = editableRows(list)
  const edit = (question?: AdminExamQuestion) => {
    setError('')
    openForm(question)
  }

  return (
    <>
      <BackTo to={adminAddresses.exams} label="Quay lại danh sách bài kiểm tra" />
      <PageTitle
        title={`${exam.title} - Câu hỏi`}
        text={`${questions.length} câu hỏi | Điểm đạt: ${exam.passing_score}%`}
      >
        <Button onClick={() => edit()}>
          <Plus aria-hidden className="size-5" /> Thêm câu hỏi
        </Button>
      </PageTitle>
      <Banner
        text={
          error || (list.failure ? 'Không thể tải dữ liệu bài kiểm tra. Vui lòng thử lại sau.' : '')
        }
      />
      <ExamQuestionList
        examId={examId}
        questions={questions}
        onEdit={edit}
        onDelete={askToDelete}
        onAddQuestion={() => edit()}
        rows={rows}
      />

      <EditDialog
        opening={editing}
        rows={rows}
        title={(question) => (question ? 'Chỉnh sửa câu hỏi' : 'Thêm câu hỏi mới')}
      >
        {({ record, close, onSaved }) => (
          <ExamQuestionForm
            examId={examId}
            question={record}
            onCancel={close}
            onSaved={(question) => {
              onSaved(question)
              if (!record && isWrittenOnPage(question.type)) {
                leadOn(adminAddressOf('examQuestionEdit', { examId, questionId: question.id }))
              }
            }}
          />
        )}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        rows={rows}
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
