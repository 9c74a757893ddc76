import { Plus } from 'lucide-react'
import { useState } from 'react'
import { useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { BackTo, Banner } from '@/admin/exams/frame'
import { useOpening } from '@/admin/kit/actions'
import { ConfirmDialog, RecordDialog } from '@/admin/kit/overlays'
import { PageTitle } from '@/admin/kit/parts'
import { fetchAdminExam } from '@/admin/records/exam/service'
import { Button } from '@/ui/Button'
import { useLoaded } from '@/ui/newest'
import { Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import { useLeadOn } from '@/ui/stepBack'
import { isWrittenOnPage } from '../options/optionRules'
import { deleteAdminExamQuestion, fetchAdminExamQuestions } from '../service'
import type { AdminExamQuestion } from '../types'
import { ExamQuestionForm } from './ExamQuestionForm'
import { ExamQuestionList } from './ExamQuestionList'

export default function AdminExamQuestionsPage() {
  const { examId } = useParams()
  return <ExamQuestions key={examId} examId={examId!} />
}

/** Without its questions the exam still shows, and can get new ones. */
async function loadExam(examId: string) {
  const { exam } = (await fetchAdminExam(examId)).data
  const questions = await fetchAdminExamQuestions(examId).catch(() => null)
  return { exam, questions: questions?.data ?? [], isIncomplete: !questions }
}

function ExamQuestions({ examId }: { examId: string }) {
  const { data, setData, loading, reload } = useLoaded(examId, loadExam)
  const leadOn = useLeadOn()
  const [error, setError] = useState('')
  const [editing, edit] = useOpening<number | null>()
  const [deleting, askToDelete] = useOpening<AdminExamQuestion>()
  if (!data) {
    return loading ? (
      <Loading />
    ) : (
      <Notice kind="error">Failed to load exam data. Please try again later.</Notice>
    )
  }
  const { exam, questions, isIncomplete } = data
  const change = (how: (questions: AdminExamQuestion[]) => AdminExamQuestion[]) =>
    setData((old) => old && { ...old, questions: how(old.questions) })
  const keep = (saved: AdminExamQuestion) =>
    change((old) =>
      old.some(({ id }) => id === saved.id)
        ? old.map((question) =>
            question.id === saved.id
              ? { ...saved, options: saved.options ?? question.options }
              : question,
          )
        : [...old, saved],
    )
  const addQuestion = () => edit(null)

  return (
    <>
      <BackTo to={adminAddresses.exams} label="Quay lại danh sách bài kiểm tra" />
      <PageTitle
        title={`${exam.title} - Câu hỏi`}
        text={`${questions.length} câu hỏi | Điểm đạt: ${exam.passing_score}%`}
      >
        <Button onClick={addQuestion}>
          <Plus aria-hidden className="size-5" /> Thêm câu hỏi
        </Button>
      </PageTitle>
      <Banner
        text={
          error || (isIncomplete ? 'Không thể tải dữ liệu bài kiểm tra. Vui lòng thử lại sau.' : '')
        }
      />
      <ExamQuestionList
        examId={examId}
        questions={questions}
        onEdit={({ id }) => edit(id)}
        onDelete={askToDelete}
        onAddQuestion={addQuestion}
        onOptionsChange={(id, how) =>
          change((old) =>
            old.map((question) =>
              question.id === id ? { ...question, options: how(question.options ?? []) } : question,
            ),
          )
        }
      />

      <RecordDialog
        opening={editing}
        reload={reload}
        title={(id) => (id ? 'Chỉnh sửa câu hỏi' : 'Thêm câu hỏi mới')}
      >
        {({ record, close }) => (
          <ExamQuestionForm
            examId={examId}
            question={questions.find(({ id }) => id === record)}
            onCancel={close}
            onSaved={(question) => {
              keep(question)
              close()
              if (record === null && isWrittenOnPage(question.type)) {
                leadOn(adminAddressOf('examQuestionEdit', { examId, questionId: question.id }))
              }
            }}
          />
        )}
      </RecordDialog>
      <ConfirmDialog
        opening={deleting}
        reload={reload}
        title="Xóa câu hỏi"
        message={() => 'Bạn có chắc chắn muốn xóa câu hỏi này? Hành động này không thể hoàn tác.'}
        action={async ({ id }) => {
          setError('')
          try {
            await deleteAdminExamQuestion(examId, id)
          } catch (failure) {
            console.error('Failed to delete question:', failure)
            setError('Không thể xóa câu hỏi. Vui lòng thử lại sau.')
            throw failure
          }
        }}
        onDone={({ id }) => change((old) => old.filter((question) => question.id !== id))}
      />
    </>
  )
}
