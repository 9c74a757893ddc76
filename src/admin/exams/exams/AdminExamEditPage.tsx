import { useParams } from 'react-router'
import { ExamFormPage } from './ExamFormPage'

export default function AdminExamEditPage() {
  const { examId } = useParams()
  return <ExamFormPage key={examId} id={examId} />
}
