import { use } from 'react'
import { adminAddressOf } from '@/admin/addresses'
import { ExamBackLink } from '@/admin/exams/frame'
import { FormContext } from '@/admin/kit/formContext'
import { questionKind } from '@/records/exam'
import { returning, useNavigateIfOpen, useGoBack } from '@/ui/navigation'
import { toast } from '@/ui/toast'
import type { AdminExamQuestion } from '../types'
import { ExamQuestionPageForm } from './ExamQuestionPageForm'
import { useSaveQuestion } from './questionSaving'

interface QuestionPageProps {
  examId: string
  question?: AdminExamQuestion
}

/** The page that edits a question with its options, or creates one if there is no `question`. */
export function QuestionPage({ examId, question }: QuestionPageProps) {
  const questionsAddress = adminAddressOf('examQuestions', { examId })
  const navigateIfOpen = useNavigateIfOpen()
  const goBack = useGoBack(questionsAddress)
  const saveQuestion = useSaveQuestion(examId, question)
  const getAddressAfterSave = (type: string) => {
    if (!question) return questionsAddress // The id of a new question isn't known here.
    // Word-order questions need word tiles, which are created as options on a separate page.
    const needsWordTiles = questionKind(type)?.task === 'order' && !question.options?.length
    return needsWordTiles
      ? adminAddressOf('examQuestionOptions', { examId, questionId: question.id })
      : questionsAddress
  }
  return (
    <>
      <ExamBackLink to={questionsAddress} label="Back to Questions" />
      <FormContext
        value={{
          ...use(FormContext),
          title: 'Lưu câu hỏi',
          listAddress: questionsAddress,
          isEdit: Boolean(question),
        }}
      >
        <ExamQuestionPageForm
          question={question}
          onSubmit={saveQuestion}
          onSaved={(type) => {
            if (!question) toast.success('Câu hỏi đã được tạo thành công')
            navigateIfOpen(getAddressAfterSave(type), returning)
          }}
          onCancel={goBack}
        />
      </FormContext>
    </>
  )
}
