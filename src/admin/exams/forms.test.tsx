import type { ExamQuestionOption } from '@/records/exam'
import {
  setUpRecordFormTests,
  emptyList,
  doNothing,
  picture,
  buttonPress,
  recording,
  testNewRecord,
  testRecordForm,
  testStoredRecord,
} from '@/testing/recordForms'
import { AiExamGenerationModal } from './exams/AiExamGenerationModal'
import { ExamQuestionForm } from './questions/card/ExamQuestionForm'
import { ExamQuestionOptionsInlineEditor } from './questions/card/ExamQuestionOptionsInlineEditor'
import { ExamQuestionOptionForm } from './questions/options/ExamQuestionOptionForm'
import { ExamQuestionPageForm } from './questions/page/ExamQuestionPageForm'
import { toRequestBody } from './questions/page/editableOptions'
import type { QuestionToSave } from './questions/page/questionSaving'
import {
  createAdminExamQuestion,
  createAdminExamQuestionOption,
  updateAdminExamQuestion,
  updateAdminExamQuestionOption,
} from './questions/service'
import type { AdminExamQuestion } from './questions/types'

setUpRecordFormTests()

testNewRecord('exam generated with AI', {
  record: {
    title: 'Final exam',
    description: 'All topics',
    level: 'B1',
    lesson_id: 4,
    question_count: 7,
    question_type: 'matching',
  },
  form: () => (
    <AiExamGenerationModal
      opening={{ key: 1, record: null, close: doNothing, isSaving: false, setSaving: doNothing }}
      list={emptyList}
      selectedLesson={null}
      lessons={[{ id: 4, name: 'Greetings' }]}
    />
  ),
  entered: { aiProvider: 'gemini' },
})

const options: ExamQuestionOption[] = [
  { id: 5, content: 'ship', content_type: 'text', is_correct: true },
  { id: 6, content: 'audio/sheep.mp3', content_type: 'audio', is_correct: false },
]

const question: AdminExamQuestion = {
  id: 77,
  type: 'pronunciation_choice',
  content: 'Which one sails?',
  image_path: 'https://example.com/old.png',
  audio_path: 'https://example.com/old.mp3',
  points: 3,
  order: 4,
  sentence_id: 2,
  metadata: { phonetic_transcription: 'ʃɪp' },
  options,
}
/** The form doesn't send files that are stored already. */
const files = { image_path: undefined, audio_path: undefined }

testRecordForm('question of an exam', {
  record: question,
  form: (stored) => (
    <ExamQuestionForm examId="1" question={stored} onSaved={doNothing} onCancel={doNothing} />
  ),
  entered: { 'Hình ảnh': picture, 'Âm thanh': recording },
  // Not sent: the old options would undo what somebody else has changed since.
  sent: { ...files, options: undefined },
  sentNew: { image: picture, audio: recording, sentence_id: undefined, metadata: {}, options: [] },
})

/** Adds the options to the question's request. The page sends each option in a request of its own. */
const withOptions = ({ type, body, options }: QuestionToSave) => {
  options.forEach((option, i) => {
    for (const [name, value] of toRequestBody(option, options, type)) {
      body.set(`options[${i}][${name}]`, value)
    }
  })
  return body
}

testStoredRecord('question of an exam with its options', {
  record: question,
  form: (stored) => (
    <ExamQuestionPageForm
      question={stored}
      onSubmit={async (sent) => {
        await updateAdminExamQuestion('1', 77, withOptions(sent))
      }}
      onSaved={doNothing}
      onCancel={doNothing}
    />
  ),
  sent: {
    ...files,
    // The form has no fields for these.
    points: undefined,
    order: undefined,
    sentence_id: undefined,
    options: undefined,
    'options[0][content_type]': 'text',
    'options[0][is_correct]': 1,
    'options[0][content]': 'ship',
    'options[1][content_type]': 'audio',
    'options[1][is_correct]': 0,
    'options[1][content]': 'audio/sheep.mp3',
  },
})

testNewRecord('read-aloud question of an exam', {
  record: {
    type: 'read_aloud',
    content: 'The ship sails.',
    metadata: { language: 'en-GB', model_audio_path: 'audio/ship.mp3' },
  },
  form: () => (
    <ExamQuestionPageForm
      onSubmit={async (sent) => {
        await createAdminExamQuestion('1', withOptions(sent))
      }}
      onSaved={doNothing}
      onCancel={doNothing}
    />
  ),
  entered: {
    type: 'read_aloud',
    Language: 'en-GB',
    'Model Audio URL (optional)': 'audio/ship.mp3',
    'Image (optional)': picture,
    'Audio (optional)': recording,
  },
  sentNew: { image: picture, audio: recording },
})

const option: ExamQuestionOption = {
  id: 77,
  content: 'ship',
  content_type: 'text',
  order: 4,
  is_correct: true,
  metadata: { explanation: 'It sails', difficulty: 'hard', distractor_type: 'similar_sound' },
}

const optionForm = (stored?: ExamQuestionOption) => (
  <ExamQuestionOptionForm
    option={stored}
    onSubmit={(body) =>
      stored
        ? updateAdminExamQuestionOption(3, stored.id, body)
        : createAdminExamQuestionOption(3, body)
    }
    onSaved={doNothing}
    onCancel={doNothing}
  />
)
const metadataEntered = {
  'Tùy chọn nâng cao (Metadata)': buttonPress,
  'Giải thích': 'It sails',
  'Độ khó': 'hard',
  'Loại nhiễu': 'similar_sound',
}

testRecordForm('option of an exam question', {
  record: option,
  form: optionForm,
  entered: metadataEntered,
  sent: { is_correct: 1 },
})

/** The stored file stays until another one is chosen. */
const pictureOption = {
  ...option,
  content: 'https://example.com/ship.png',
  content_type: 'image',
} as const

testRecordForm('picture as an option of an exam question', {
  record: pictureOption,
  form: optionForm,
  entered: { 'Loại nội dung': 'image', 'File hình ảnh': picture, ...metadataEntered },
  sent: { is_correct: 1, content: undefined },
  sentNew: { image: picture },
})

/** The editor on a question's card, where each option is edited in its row. */
const card = (stored?: ExamQuestionOption) => (
  <ExamQuestionOptionsInlineEditor
    questionId={3}
    options={stored ? [stored] : []}
    optionList={{ ...emptyList, rows: stored ? [stored] : [] }}
  />
)

testRecordForm('option on the card of its question', {
  record: option,
  form: card,
  opener: 'Chỉnh sửa',
  entered: { Thêm: buttonPress },
  sent: { is_correct: 1, order: undefined, metadata: undefined, type: undefined },
})

testRecordForm('sound on the card of its question', {
  record: { ...option, content: 'audio/ship.mp3', content_type: 'audio' },
  form: card,
  opener: 'Chỉnh sửa',
  entered: { Thêm: buttonPress, type: 'audio', 'Âm thanh': recording },
  sent: { is_correct: 1, order: undefined, metadata: undefined, content: undefined },
  sentNew: { audio: recording },
})
