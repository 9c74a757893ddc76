/*
 * Loads the question named in the address and passes it to the same `QuestionPage` that creates
 * questions, which switches to editing because it receives a `question`.
 */
import { useParams } from 'react-router'
import { StoredRecord } from '@/admin/kit/StoredRecord'
import { fetchExamQuestion } from '../service'
import { QuestionPage } from './QuestionPage'

export default function AdminExamQuestionEditPage() {
  const { examId, questionId } = useParams()
  return (
    <StoredRecord
      id={questionId!}
      load={(id) => fetchExamQuestion(examId!, id)}
      errorText="Failed to load question details. Please try again later."
    >
      {(question) => <QuestionPage examId={examId!} question={question} />}
    </StoredRecord>
  )
}
