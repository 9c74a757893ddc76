import { useParams } from 'react-router'
import { StoredRecord } from '@/admin/kit/StoredRecord'
import { QuestionPage } from './QuestionPage'
import { fetchExamQuestion } from '../service'

const labels = {
  fill_blank: 'Fill in the Blank',
  sentence_reorder: 'Sentence Reorder',
  audio_choice: 'Audio Choice',
  word_meaning: 'Word Meaning',
  word_definition_matching: 'Word-Definition Matching',
  pronunciation_choice: 'Pronunciation Choice',
  read_aloud: 'Read Aloud',
}

export default function AdminExamQuestionEditPage() {
  const { examId, questionId } = useParams()
  return (
    <StoredRecord
      id={questionId!}
      load={(id) => fetchExamQuestion(examId!, id)}
      failed="Failed to load question details. Please try again later."
    >
      {(question) => <QuestionPage examId={examId!} question={question} labels={labels} />}
    </StoredRecord>
  )
}
