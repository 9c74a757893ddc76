import { useParams } from 'react-router'
import { adminAddressOf } from '@/admin/addresses'
import { ExamBackLink } from '@/admin/exams/frame'
import { toListWithOneRow } from '@/admin/kit/editableList'
import { DetailCard, DetailValues } from '@/admin/kit/details'
import { PageTitle } from '@/admin/kit/parts'
import { LoadFailure } from '@/admin/kit/LoadFailure'
import { Loading } from '@/ui/states'
import { useLoaded } from '@/ui/useLoaded'
import { QuestionMedia } from '../QuestionMedia'
import { fetchExamQuestion } from '../service'
import { getAnswerOptionList } from '../types'
import { ExamQuestionOptionManager } from './ExamQuestionOptionManager'

export default function AdminExamQuestionOptionsPage() {
  const { examId, questionId } = useParams()
  return <QuestionOptions key={questionId} examId={examId!} questionId={questionId!} />
}

function QuestionOptions({ examId, questionId }: { examId: string; questionId: string }) {
  const loaded = useLoaded(questionId, (id) => fetchExamQuestion(examId, id))
  if (!loaded.data) {
    return loaded.loading ? (
      <Loading />
    ) : (
      <LoadFailure retry={loaded.reload}>
        Failed to load question data. Please try again later.
      </LoadFailure>
    )
  }
  const question = loaded.data.data
  const questionList = toListWithOneRow(loaded)
  return (
    <>
      <ExamBackLink to={adminAddressOf('examQuestions', { examId })} label="Back to Questions" />
      <PageTitle title="Manage Question Options" />
      <DetailCard title="Question Details" className="mb-5">
        <div className="space-y-4">
          <DetailValues
            values={[
              ['Type', question.type],
              ['Points', question.points],
              ['Content', question.content],
            ]}
          />
          <QuestionMedia question={question} labels={{ image: 'Image', audio: 'Audio' }} />
        </div>
      </DetailCard>
      <ExamQuestionOptionManager
        questionId={questionId}
        options={question.options ?? []}
        optionList={getAnswerOptionList(questionList, question.id)}
      />
    </>
  )
}
