/*
 * Shows an empty question form for the exam in the address; the `key` resets it when `examId`
 * changes.
 */
import { useParams } from 'react-router'
import { QuestionPage } from './QuestionPage'

export default function AdminExamQuestionCreatePage() {
  const { examId } = useParams()
  return <QuestionPage key={examId} examId={examId!} />
}
