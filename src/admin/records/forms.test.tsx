/*
 * Checks what the record forms of the admin area send, with one case for each kind of record. A
 * case combines a record, a function that renders the form, the values entered under their field
 * labels, and the expected request fields. `sent` holds the expectations for the stored record and
 * `sentNew` those for a new one. The function gets the stored record or nothing, so the same form
 * is rendered for both.
 */
import {} from 'vitest'
import { apiStorageUrl } from '@/api/media'
import {
  setUpRecordFormTests,
  emptyList,
  doNothing,
  picture,
  buttonPress,
  lastVoice,
  recording,
  testNewRecord,
  testRecordForm,
} from '@/testing/recordForms'
import type { Audio } from './audio/types'
import { ConversationForm } from './conversation/ConversationForm'
import type { Conversation } from './conversation/types'
import { CourseForm } from './course/CourseForm'
import type { AdminCourse } from './course/types'
import { ExamForm } from './exam/ExamForm'
import type { AdminExam } from './exam/types'
import { FlashcardSetForm } from './flashcard/FlashcardSetForm'
import type { AdminFlashcardSet } from './flashcard/types'
import { AiListeningExerciseGenerationForm } from './listening/AiListeningExerciseGenerationForm'
import { ListeningExerciseForm } from './listening/ListeningExerciseForm'
import type { ListeningExercise } from './listening/types'
import { SentenceForm } from './sentence/SentenceForm'
import type { Sentence } from './sentence/types'
import { TaskForm } from './task/TaskForm'
import type { Task } from './task/types'
import { VocabularyForm } from './vocabulary/VocabularyForm'
import type { Vocabulary } from './vocabulary/types'

setUpRecordFormTests()

/**
 * Shared by the records whose forms edit recordings. Its id of 5 is what `audios.sent` expects
 * back, and its `is_default` of true is expected as 1. A new recording has no id and sends its
 * file instead. The voice is chosen by name but sent as an id.
 */
const audio: Audio = {
  id: 5,
  audioable_type: 'Sentence',
  audioable_id: 77,
  voice_id: lastVoice.id,
  audio_url: 'audio/old.mp3',
  is_default: true,
}

/** The form fields for recordings, which several types of records share. */
const audios = {
  entered: { 'Add Audio': buttonPress, File: recording, Voice: lastVoice.name, Default: true },
  sent: {
    audios: undefined,
    'audios[0][id]': 5,
    'audios[0][voice_id]': lastVoice.id,
    'audios[0][is_default]': 1,
  },
  sentNew: { 'audios[0][id]': undefined, 'audios[0][file]': recording },
}

// The stored conversation keeps its order of 4, while a new one is expected to send 0. The picture
// is expected only in the request for the new conversation.
testRecordForm<Conversation>('conversation', {
  record: {
    id: 77,
    title: 'At the zoo',
    description: 'Two friends',
    role_a_name: 'Lan',
    role_b_name: 'Minh',
    order: 4,
    is_active: false,
    thumbnail: 'images/old.png',
    lesson_id: 5,
    translations: {
      vi: { title: 'Ở sở thú', description: 'Hai người bạn', role_a_name: 'A', role_b_name: 'B' },
    },
  },
  // The form gets only the id, so it has to load the other fields itself. Without an id it starts
  // a new conversation.
  form: (conversation) => (
    <ConversationForm id={conversation?.id} onSuccess={doNothing} onCancel={doNothing} />
  ),
  entered: { 'Hình ảnh minh họa': picture },
  sent: { thumbnail: undefined, lesson_id: undefined },
  sentNew: { thumbnail: picture, order: 0 },
  pictureUrl: apiStorageUrl,
})

/**
 * Shared by the two course cases, which differ only in the password.
 */
const courseForm = {
  record: {
    id: 77,
    name: 'Travel',
    description: 'Airports and hotels',
    order: 4,
    thumbnail: 'images/old.png',
    is_active: false,
    is_private: true,
    translations: { vi: { name: 'Du lịch', description: 'Sân bay và khách sạn' } },
  },
  // Unlike the forms that take an id, this one gets the whole course.
  form: (course?: AdminCourse) => (
    <CourseForm course={course} onClose={doNothing} onSuccess={doNothing} />
  ),
}

// A course that is created without a password is expected to send an empty text for it.
testRecordForm<AdminCourse>('course', {
  ...courseForm,
  entered: { 'Ảnh đại diện': picture },
  sent: { thumbnail: undefined },
  sentNew: { thumbnail: picture, password: '' },
})

// `record` replaces the whole record of `courseForm`, so its fields have to be spread again next
// to `has_password`. That flag is only read: the request is expected to leave it out, and a new
// course sends the password itself.
testRecordForm<AdminCourse>('course with a password', {
  ...courseForm,
  record: { ...courseForm.record, has_password: true },
  entered: { 'Ảnh đại diện': picture, password: 'secret' },
  sent: { thumbnail: undefined, has_password: undefined },
  sentNew: { thumbnail: picture, password: 'secret' },
})

/**
 * Kept outside the case because three places need it: the record, the loaded response and the
 * expected translations.
 */
const exam: AdminExam = {
  id: 77,
  title: 'Final exam',
  description: 'All topics',
  level_id: 2,
  duration: 600,
  passing_score: 60,
  max_score: 50,
  max_attempts: 3,
  is_active: false,
  is_randomized: true,
  lesson_id: 4,
  translations: { vi: { title: 'Thi cuối kỳ', description: 'Mọi chủ đề' } },
}

// The response for `/exams/77` holds the exam under an `exam` key, so `loaded` spells it out; the
// id in the path must match the record's. The form shows the duration in minutes and the record
// stores seconds: 10 entered minutes correspond to 600. Translations are expected as JSON text,
// and the chosen level and entered scores of a new exam as texts.
testRecordForm('exam', {
  record: exam,
  loaded: { '/exams/77': { exam } },
  form: (stored) => <ExamForm id={stored?.id} onSuccess={doNothing} onCancel={doNothing} />,
  entered: {
    'Cấp độ *': 2,
    'Thời gian làm bài (phút)': 10,
    passing_score: 60,
    max_score: 50,
  },
  sent: { translations: JSON.stringify(exam.translations) },
  sentNew: { level_id: '2', passing_score: '60', max_score: '50', max_attempts: 0, lesson_id: '' },
})

/**
 * Both the sentence in the stored set and the one that is added to a new set. Its name is also
 * part of the label of the button that adds it.
 */
const card = { id: 1, name: 'Good morning, my name is Anna.' }

// A stored card goes back with all its fields, so `pivot` stays in the request, and the form adds
// `context` and `order` beside it. A card that was just added has no stored record and sends only
// its id, context and order. The entered order is expected as the number 3. The list of words is
// not expected in a new set of sentences.
testRecordForm<AdminFlashcardSet>('set of flashcards', {
  record: {
    id: 77,
    name: 'Greetings',
    description: 'For the first day',
    type: 'sentence',
    lesson_id: 4,
    thumbnail: 'images/old.png',
    thumbnail_file_id: 6,
    order: 4,
    is_active: false,
    translations: { vi: { name: 'Chào hỏi', description: 'Cho ngày đầu tiên' } },
    vocabularies: [],
    sentences: [{ ...card, pivot: { order: 3, context: 'In the morning' } }],
  },
  form: (set) => (
    <FlashcardSetForm id={set?.id} onSuccess={doNothing} errorText="" onCancel={doNothing} />
  ),
  entered: {
    'Loại Flashcard *': 'sentence',
    [`Thêm ${card.name}`]: buttonPress,
    'Thứ tự': 3,
    'Ngữ cảnh': 'In the morning',
    'Hình thu nhỏ': picture,
  },
  sent: {
    sentences: [
      {
        ...card,
        pivot: { order: 3, context: 'In the morning' },
        context: 'In the morning',
        order: 3,
      },
    ],
  },
  sentNew: {
    lesson_id: undefined,
    thumbnail: picture,
    thumbnail_file_id: '',
    order: 0,
    vocabularies: undefined,
    sentences: [{ id: 1, context: 'In the morning', order: 3 }],
  },
  pictureUrl: null,
})

// `subtitle_vn` belongs to the stored record, but the form doesn't send it: the Vietnamese
// subtitle travels in `translations`. The recordings add their own fields through `audios`.
testRecordForm<ListeningExercise>('listening exercise', {
  record: {
    id: 77,
    title: 'At the airport',
    description: 'An announcement',
    subtitle: 'The gate is closing.',
    subtitle_vn: 'Cổng sắp đóng.',
    duration_seconds: 40,
    level_id: 2,
    audio_type: 'monologue',
    is_active: false,
    translations: {
      vi: { title: 'Ở sân bay', description: 'Một thông báo', subtitle: 'Cổng sắp đóng.' },
    },
    audios: [audio],
  },
  form: (exercise) => (
    <ListeningExerciseForm
      id={exercise?.id}
      onSuccess={doNothing}
      errorText=""
      onCancel={doNothing}
    />
  ),
  entered: { 'Cấp Độ': 2, 'Loại Âm Thanh': 'monologue', ...audios.entered },
  sent: { subtitle_vn: undefined, ...audios.sent },
  sentNew: audios.sentNew,
})

// Generation only creates exercises, so there is no case for a stored one. Title and topic are
// expected inside the prompt and not as fields of their own, together with the three entered
// numbers. The level and `is_active` stay separate fields.
testNewRecord('listening exercise generated with AI', {
  record: { title: 'Delayed', topic: 'Airports', level: 'A1', is_active: false },
  // `opening` must not be null, because the dialog is closed then. The lesson id of 4 is the one
  // that is expected in the request.
  form: () => (
    <AiListeningExerciseGenerationForm
      opening={{ key: 1, record: null, close: doNothing, isSaving: false, setSaving: doNothing }}
      title="Tạo bài nghe"
      submit="Tạo"
      lessonId={4}
      list={emptyList}
    />
  ),
  entered: { aiProvider: 'gemini', duration_minutes: 3, question_count: 7, vocabulary_count: 8 },
  sent: {
    title: undefined,
    topic: undefined,
    prompt: 'Topic: Airports\nTitle: Delayed\nMinutes: 3\nQuestions: 7\nVocabulary items: 8',
    lesson_id: 4,
    count: 1,
  },
})

// The request is expected to leave out `translate_vn` and `level`, although the stored sentence
// has both. The Vietnamese text is also in `translations`.
testRecordForm<Sentence>('sentence', {
  record: {
    id: 77,
    name: 'See you soon',
    ipa: 'siː juː suːn',
    translate_vn: 'Hẹn gặp lại',
    level: 'A1',
    image: 'images/old.png',
    audios: [audio],
    is_active: false,
    translations: { vi: { name: 'Hẹn gặp lại' } },
  },
  form: (sentence) => <SentenceForm sentence={sentence} onSuccess={doNothing} />,
  entered: { 'Ảnh minh họa': picture, ...audios.entered },
  sent: { translate_vn: undefined, level: undefined, image: undefined, ...audios.sent },
  sentNew: { image: picture, ...audios.sentNew },
})

// Neither the order nor the lesson is among the entered values, so a new task is expected to send
// 0 and an empty text for them.
testRecordForm<Task>('task', {
  record: {
    id: 77,
    name: 'Say hello',
    description: 'Six lines',
    order: 4,
    is_active: false,
    thumbnail: 'images/old.png',
    lesson_id: 5,
    translations: { vi: { name: 'Chào', description: 'Sáu câu' } },
  },
  form: (task) => (
    <TaskForm id={task?.id} onSuccess={doNothing} errorText="" onCancel={doNothing} />
  ),
  entered: { 'Hình thu nhỏ': picture },
  sent: { thumbnail: undefined },
  sentNew: { thumbnail: picture, order: 0, lesson_id: '' },
})

// The category is chosen by its name, "Family", and sent as its id under `categories[0]`, so no
// plain `categories` field is expected. A new word sends empty texts for the Vietnamese fields and
// the notes, even though its translations are filled in.
testRecordForm<Vocabulary>('word', {
  record: {
    id: 77,
    word: 'umbrella',
    word_vn: 'cái ô',
    word_type: 'noun',
    ipa: 'ʌmˈbrelə',
    definition: 'Keeps you dry',
    definition_vn: 'Giữ cho bạn khô',
    example: 'Take an umbrella.',
    example_vn: 'Hãy mang ô.',
    notes: 'An, not a',
    level_id: 2,
    categories: [{ id: 2, name: 'Family' }],
    image: 'images/old.png',
    audios: [audio],
    translations: {
      vi: { word: 'cái ô', definition: 'Giữ cho bạn khô', example: 'Hãy mang ô.' },
    },
  },
  form: (word) => <VocabularyForm vocabulary={word} onClose={doNothing} onSuccess={doNothing} />,
  entered: { 'Cấp độ': 2, 'Danh mục': 'Family', 'Ảnh minh họa': picture, ...audios.entered },
  sent: { image: undefined, categories: undefined, 'categories[0]': 2, ...audios.sent },
  sentNew: {
    image: picture,
    word_vn: '',
    definition_vn: '',
    example_vn: '',
    notes: '',
    ...audios.sentNew,
  },
  pictureUrl: null,
})
