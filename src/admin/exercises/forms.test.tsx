import type { ReactElement } from 'react'
import { Route, Routes } from 'react-router'
import type {
  ListeningExercise,
  ListeningQuestion,
  ListeningQuestionOption,
  ListeningSampleAnswer,
  ListeningSubtitle,
  ListeningVocabulary,
} from '@/admin/records/listening/types'
import { setUpRecordFormTests, doNothing, buttonPress, testRecordForm } from '@/testing/recordForms'
import { ListeningVocabularyForm } from './listening/ListeningVocabularyForm'
import AdminListeningQuestionOptionsPage from './listening/below/AdminListeningQuestionOptionsPage'
import AdminListeningSampleAnswersPage from './listening/below/AdminListeningSampleAnswersPage'
import { ListeningQuestionForm } from './listening/below/ListeningQuestionForm'
import { ListeningSubtitleForm } from './listening/below/ListeningSubtitleForm'
import { ListeningSubtitleEditor } from './listening/detail/ListeningSubtitleEditor'
import { SegmentForm } from './writing/SegmentForm'
import { WritingExerciseForm } from './writing/WritingExerciseForm'
import type { WritingExercise, WritingSegment } from './writing/types'

setUpRecordFormTests()

const exercise: ListeningExercise = {
  id: 1,
  title: 'At the airport',
  questions: [{ id: 3, listening_exercise_id: 1, question_text: 'Who speaks?' }],
}

const subtitle: ListeningSubtitle = {
  id: 77,
  listening_exercise_id: 1,
  order: 4,
  start_time: 1.5,
  end_time: 2.5,
  text_en: 'The gate is closing.',
  ipa: 'ðə ɡeɪt',
  speaker: 'Anna',
}

testRecordForm('subtitle of a listening exercise', {
  record: { ...subtitle, text_vi: 'Cổng sắp đóng.' },
  form: (stored) => <ListeningSubtitleForm exerciseId="1" subtitle={stored} goBack={doNothing} />,
  sentNew: { listening_exercise_id: '1' },
})

const alternative = {
  en: 'They are closing the gate.',
  hint: 'gate',
  difficulty: '2',
  register: 'formal',
  score: '0.9',
  explanation: 'Means the same',
}
const translations = { 0: alternative, vi: { text: 'Cổng sắp đóng.' } }

testRecordForm('subtitle of a listening exercise with alternative translations', {
  record: { ...subtitle, translations },
  form: (stored) => (
    <ListeningSubtitleEditor
      exercise={exercise}
      subtitle={stored}
      onClose={doNothing}
      onSaved={doNothing}
    />
  ),
  entered: {
    'Thêm bản dịch': buttonPress,
    'Bản dịch *': alternative.en,
    'Gợi ý': alternative.hint,
    'Độ khó': alternative.difficulty,
    'Kiểu dùng': alternative.register,
    'Điểm số (0-1)': alternative.score,
    'Giải thích': alternative.explanation,
  },
  sent: { translations: JSON.stringify(translations) },
})

testRecordForm<ListeningQuestion>('question of a listening exercise', {
  record: {
    id: 77,
    listening_exercise_id: 1,
    type: 'speaking',
    question_text: 'The ... is closing.',
    instruction: 'One word',
    points: 3,
    order: 4,
    metadata: { blank_positions: [4] },
  },
  form: (question) => (
    <ListeningQuestionForm exerciseId="1" question={question} goBack={doNothing} />
  ),
  entered: { type: 'Nói' },
  sentNew: { listening_exercise_id: '1' },
})

/** Renders a page at the address of the exercise's question, because its form reads the ids from there. */
const inPage = (page: ReactElement) => () => (
  <Routes>
    <Route path="/admin/listening-exercises/:exerciseId/questions/:questionId" element={page} />
  </Routes>
)
const at = '/admin/listening-exercises/1/questions/3'

const option: ListeningQuestionOption = { id: 77, content: 'gate', is_correct: true, order: 4 }

testRecordForm('option of a listening question', {
  record: option,
  at,
  loaded: { '/exercises/1': exercise, '/questions/3/options': [option] },
  form: inPage(<AdminListeningQuestionOptionsPage />),
  opener: 'Sửa',
  sent: { listening_question_id: 3 },
})

const answer: ListeningSampleAnswer = {
  id: 77,
  answer_text: 'Anna',
  explanation: 'She works there',
}

testRecordForm('sample answer of a listening question', {
  record: answer,
  at,
  loaded: { '/exercises/1': exercise, '/questions/3/sample-answers': [answer] },
  form: inPage(<AdminListeningSampleAnswersPage />),
  opener: 'Edit',
  sent: { listening_question_id: 3 },
})

testRecordForm<ListeningVocabulary>('word of a listening exercise', {
  record: {
    id: 77,
    listening_exercise_id: 1,
    vocabulary_id: 112,
    order: 4,
    context: 'Said at the gate',
  },
  form: (exerciseWord) => (
    <ListeningVocabularyForm
      exerciseId={1}
      exerciseWord={exerciseWord}
      onSaved={doNothing}
      onCancel={doNothing}
    />
  ),
  sent: { vocabulary_id: '112' },
})

testRecordForm<WritingExercise>('writing exercise', {
  record: {
    id: 77,
    title: 'Letters',
    description: 'Short ones',
    type: 'translation_writing',
    order: 4,
    level_id: 2,
    is_active: false,
  },
  form: (stored) => (
    <WritingExerciseForm
      exercise={stored}
      onSuccess={doNothing}
      errorText=""
      onCancel={doNothing}
    />
  ),
  entered: { 'Cấp Độ': 2 },
  sent: { is_active: 0 },
})

testRecordForm<WritingSegment>('sentence of a writing exercise', {
  record: {
    id: 77,
    english_text: 'Dear Anna,',
    vietnamese_text: 'Anna thân mến,',
    order: 4,
    start_time: 1.5,
    end_time: 2.5,
    speaker: 'Anna',
  },
  form: (segment) => (
    <SegmentForm
      exerciseId="1"
      segment={segment ?? null}
      onSaved={doNothing}
      onCancel={doNothing}
    />
  ),
  sent: { writing_id: '1', start_time: undefined, end_time: undefined, speaker: undefined },
})
