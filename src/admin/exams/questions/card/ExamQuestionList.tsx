import { Plus } from 'lucide-react'
import { useRef } from 'react'
import type { EditableList } from '@/admin/kit/editableList'
import { Button } from '@/ui/Button'
import { EmptyState } from '@/ui/states'
import { useRestoredFocus } from '@/ui/useRestoredFocus'
import { type AdminExamQuestion, getAnswerOptionList } from '../types'
import { ExamQuestionCard } from './ExamQuestionCard'

interface ExamQuestionListProps {
  examId: string
  questions: AdminExamQuestion[]
  onEdit: (question: AdminExamQuestion) => void
  onDelete: (question: AdminExamQuestion) => void
  onAddQuestion: () => void
  questionList: EditableList<AdminExamQuestion>
}

export function ExamQuestionList({
  questions,
  onAddQuestion,
  questionList,
  ...actions
}: ExamQuestionListProps) {
  const list = useRef<HTMLOListElement>(null)
  useRestoredFocus(list)
  if (!questions.length) {
    return (
      <EmptyState title="Chưa có câu hỏi nào">
        <p>Bài kiểm tra này chưa có câu hỏi. Hãy thêm câu hỏi đầu tiên để bắt đầu.</p>
        <Button onClick={onAddQuestion}>Thêm câu hỏi đầu tiên</Button>
      </EmptyState>
    )
  }
  return (
    <>
      <ol ref={list} className="space-y-3">
        {questions.map((question, i) => (
          <ExamQuestionCard
            key={question.id}
            question={question}
            index={i}
            {...actions}
            optionList={getAnswerOptionList(questionList, question.id)}
          />
        ))}
      </ol>
      <Button className="mt-3" onClick={onAddQuestion}>
        <Plus aria-hidden className="size-5" /> Thêm câu hỏi
      </Button>
    </>
  )
}
