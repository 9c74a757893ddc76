import type { AdminLesson, AdminTopic } from '@/admin/records/course/types'
import {
  setUpRecordFormTests,
  doNothing,
  picture,
  buttonPress,
  testNewRecord,
  testRecordForm,
  testStoredRecord,
} from '@/testing/recordForms'
import { AddStudentForm } from './courses/AddStudentForm'
import { AiCourseGenerationForm } from './courses/AiCourseGenerationForm'
import { AiLessonContentForm } from './structure/AiLessonContentForm'
import { CoursePartForm } from './structure/CoursePartForm'
import { LessonForm } from './structure/LessonForm'
import { LessonSetForm } from './structure/LessonSetForm'
import { TaskProgressForm } from './tasks/TaskProgressForm'
import type { TaskProgress } from './tasks/types'

setUpRecordFormTests()

testNewRecord('student of a course', {
  record: { user_id: 5, password: 'secret' },
  form: () => (
    <AddStudentForm
      course={{ id: 1, name: 'Travel', has_password: true }}
      method="userId"
      onMethodChange={doNothing}
      onMessage={doNothing}
      onAdded={doNothing}
      refreshSilently={doNothing}
    />
  ),
  entered: { userId: 5 },
})

testNewRecord('course generated with AI', {
  record: { level: 'B1', unit_count: 2, topic_count: 3, lesson_count: 4 },
  form: () => <AiCourseGenerationForm onClose={doNothing} onSuccess={doNothing} />,
  entered: { aiProvider: 'gemini', unitCount: 2, topicCount: 3, lessonCount: 4 },
})

const topic: AdminTopic = {
  id: 77,
  unit_id: 3,
  name: 'At the airport',
  description: 'From the door to the gate',
  thumbnail: 'images/old.png',
  order: 4,
  is_active: false,
  translations: { vi: { name: 'Ở sân bay', description: 'Từ cửa đến cổng' } },
}

// Units use the same form.
testRecordForm('topic', {
  record: topic,
  form: (stored) => (
    <CoursePartForm
      kind="topic"
      record={stored}
      parent={['unit_id', 3]}
      onSaved={doNothing}
      onCancel={doNothing}
    />
  ),
  entered: { 'Ảnh thumbnail': picture },
  sent: { thumbnail: undefined, unit_id: undefined },
  sentNew: { thumbnail: picture, unit_id: 3 },
  pictureUrl: null,
})

testRecordForm<AdminLesson>('lesson', {
  record: {
    id: 77,
    topic_id: 3,
    type: 'exam',
    exam: { id: 2 },
    name: 'What you know',
    description: 'Ten questions',
    thumbnail: 'images/old.png',
    order: 4,
    is_active: false,
    translations: { vi: { name: 'Bạn biết gì', description: 'Mười câu hỏi' } },
  },
  form: (lesson) => (
    <LessonForm lesson={lesson} topicId={3} onSaved={doNothing} onCancel={doNothing} />
  ),
  entered: {
    type: 'exam',
    'Chọn bài kiểm tra': 'Kiểm tra: Gia đình',
    'Ảnh thumbnail': picture,
  },
  sent: { exam: undefined, content_id: 2, thumbnail: undefined, topic_id: undefined },
  sentNew: { thumbnail: picture, topic_id: 3 },
  pictureUrl: null,
})

testNewRecord('set of lessons', {
  record: { task: 1, exam: 1 },
  form: () => <LessonSetForm topic={topic} onDone={async () => {}} close={doNothing} />,
  entered: { 'Bài học chính (Task)': true, 'Kiểm tra (Exam)': true },
})

const content = { id: 5 }
/** For each type of lesson, its content, the numbers to enter and the fields to send. */
const generatedContents: [lesson: Partial<AdminLesson>, entered: object, sent: object][] = [
  [
    { type: 'flashcard', flashcard: content },
    { 'Số lượng từ vựng cần tạo': 7 },
    { flashcard_id: 5, count: 7 },
  ],
  [
    { type: 'task', task: content },
    { 'Số câu Review trong quá trình học': 7 },
    { task_id: 5, review_count: 7 },
  ],
  [
    { type: 'conversation', conversation: content },
    { 'Số lượng đoạn hội thoại cần tạo': 7 },
    { conversation_id: 5, message_count: 7 },
  ],
  [
    { type: 'listening', listening_exercise: content },
    { 'Số lượng từ tối đa': 400, 'Số lượng câu hỏi cần tạo': 7, 'Số lượng từ vựng': 8 },
    { exercise_id: 5, max_word_count: 400, question_count: 7, vocabulary_count: 8 },
  ],
  [
    { type: 'exam', exam: content },
    { 'Số lượng câu hỏi cần tạo': 7 },
    { exam_id: 5, question_count: 7 },
  ],
]
for (const [lesson, entered, sent] of generatedContents) {
  testNewRecord(`content of a lesson (${lesson.type})`, {
    record: { ...sent, sentence_ids: [2, 3, 4, 5, 6] },
    form: () => (
      <AiLessonContentForm
        lesson={{ id: 4, topic_id: 1, type: 'task', name: 'Words', ...lesson }}
        topicId={1}
        onSuccess={async () => {}}
        onClose={doNothing}
      />
    ),
    entered: {
      ...entered,
      'Chọn tất cả': buttonPress,
      'Good morning, my name is Anna.Chào buổi sáng, tôi tên là Anna.': false,
    },
  })
}

const sentence = { id: 1, name: 'Good morning, my name is Anna.' }
const spoken = {
  sentence_id: sentence.id,
  expected_response: 'Good morning; Morning',
  suggest: 'In the morning',
  blank_order: '1',
  sentence_play_audio: 'vi',
}
const guide = { name: 'Hello', description: 'Say it' }
const video = { src: 'https://example.com/hello.mp4' }
/** The form shows only the fields for the step's type, but sends the hidden ones too, as empty texts. */
const emptyFields = Object.fromEntries(
  Object.keys({ ...spoken, ...guide, ...video, question_id: 6 }).map((name) => [name, '']),
)
const translations = { vi: { name: 'Chào', description: 'Hãy nói' } }

const stepForm = (stored?: TaskProgress) => (
  <TaskProgressForm taskId="3" taskProgress={stored} onSaved={doNothing} onClose={doNothing} />
)

testRecordForm<TaskProgress>('spoken step of a task', {
  record: {
    id: 77,
    task_id: 3,
    type: 'fill',
    order: 4,
    is_active: false,
    ...spoken,
    sentence,
    ...guide,
    ...video,
    question_id: 6,
    thumbnail: 'images/old.png',
    translations,
  },
  form: stepForm,
  entered: {
    type: 'fill',
    'Chọn đoạn hội thoại': sentence.name,
    isActive: false,
    'Ảnh mô tả': picture,
  },
  sent: { sentence: undefined, is_active: undefined, isActive: false, thumbnail: undefined },
  sentNew: { ...emptyFields, ...spoken, thumbnail: picture, translations: undefined },
})

testNewRecord('guide as a step of a task', {
  record: { id: 77, task_id: 3, type: 'guide', order: 4, ...guide, translations },
  form: stepForm,
  sent: { ...emptyFields, ...guide, isActive: true },
})

testStoredRecord<TaskProgress>('step of a task without `is_active`', {
  record: { id: 77, task_id: 3, type: 'video', order: 4, ...video },
  form: stepForm,
})

testNewRecord('video as a step of a task', {
  record: { id: 77, task_id: 3, type: 'video', order: 4, ...video },
  form: stepForm,
  sent: { ...emptyFields, ...video, isActive: true },
})
