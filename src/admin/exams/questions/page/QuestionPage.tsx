import { useState } from 'react'
import { adminAddressOf } from '@/admin/addresses'
import { BackTo, Banner } from '@/admin/exams/frame'
import { FormFrame } from '@/admin/kit/useRecordForm'
import { questionKind } from '@/records/exam'
import { useNavigateAfterSave, useGoBack } from '@/ui/navigation'
import { toast } from '@/ui/toast'
import type { AdminExamQuestion } from '../types'
import { ExamQuestionPageForm } from './ExamQuestionPageForm'
import { useQuestionSaving } from './questionSaving'

interface QuestionPageProps {
  examId: string
  question?: AdminExamQuestion
}

/** The page that writes a question with its options. Without a question it creates one. */
export function QuestionPage({ examId, question }: QuestionPageProps) {
  const [error, setError] = useState('')
  const questions = adminAddressOf('examQuestions', { examId })
  const leadOn = useNavigateAfterSave()
  const stepBack = useGoBack(questions)
  const save = useQuestionSaving(examId, question)
  const task = question ? 'update' : 'create'
  /** A sentence to put in order can't be answered before it has its tiles, which have a page of their own. */
  const isWithoutTiles = (type: string) =>
    questionKind(type)?.task === 'order' && !question?.options?.length
  return (
    <>
      <BackTo to={questions} label="Back to Questions" />
      <Banner text={error} />
      <FormFrame value={{ listAt: questions, isEdit: Boolean(question) }}>
        <ExamQuestionPageForm
          question={question}
          onSubmit={(values) => {
            setError('')
            return save(values)
          }}
          onSaved={(type) => {
            if (!question) toast.success('Câu hỏi đã được tạo thành công')
            leadOn(
              question && isWithoutTiles(type)
                ? adminAddressOf('examQuestionOptions', { examId, questionId: question.id })
                : questions,
            )
          }}
          onRefused={({ failure, message }) => {
            console.error(`Failed to ${task} question:`, failure)
            setError(
              message ?? `Failed to ${task} question. Please check your inputs and try again.`,
            )
          }}
          onCancel={stepBack}
        />
      </FormFrame>
    </>
  )
}
