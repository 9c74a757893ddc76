import { useParams } from 'react-router'
import { QuestionPage } from './QuestionPage'

const labels = {
  fill_blank: 'Điền vào từ khuyết',
  sentence_reorder: 'Sắp xếp từ',
  audio_choice: 'Chọn âm thanh',
  word_meaning: 'Nghĩa của từ',
  word_definition_matching: 'Ghép từ với định nghĩa',
  pronunciation_choice: 'Lựa chọn phát âm',
  read_aloud: 'Đọc to',
}

export default function AdminExamQuestionCreatePage() {
  const { examId } = useParams()
  return <QuestionPage key={examId} examId={examId!} labels={labels} />
}
