import { postOnce } from '@/admin/kit/postOnce'
import { ADMIN_CONVERSATIONS_API } from '@/admin/records/conversation/service'
import { ADMIN_FLASHCARDS_API } from '@/admin/records/flashcard/service'
import { ADMIN_LISTENING_API } from '@/admin/records/listening/service'
import { ADMIN_TASKS_API } from '@/admin/records/task/service'
import { type ApiPath, path } from '@/api/request'
import type { LessonType } from '@/records/course'
import { expectResult } from './service'

interface CountField {
  /** Name of the field in the request. */
  name: string
  label: string
  initialCount: number
  min: number
  max: number
  hint: string
}

interface Generator {
  api: (lessonId: number) => ApiPath
  /** Name of the request field that contains the id of the lesson's content. */
  contentField: string
  errorLogText: string
  sentencesLabel: string
  needsSentences: boolean
  counts: CountField[]
}

const createQuestionCountField = (min: number): CountField => ({
  name: 'question_count',
  label: 'Số lượng câu hỏi cần tạo',
  initialCount: 10,
  min,
  max: 20,
  hint: 'Tối đa 20 câu hỏi',
})

/** The lesson types whose content can be generated from the topic's sentences. */
export const generators: Partial<Record<LessonType, Generator>> = {
  flashcard: {
    api: (id) => path`${ADMIN_FLASHCARDS_API}/${id}/generate/from-sentences`,
    contentField: 'flashcard_id',
    errorLogText: 'Error generating vocabularies from sentences:',
    sentencesLabel: 'Chọn câu để trích xuất từ vựng',
    needsSentences: true,
    counts: [
      {
        name: 'count',
        label: 'Số lượng từ vựng cần tạo',
        initialCount: 10,
        min: 1,
        max: 20,
        hint: 'Tối đa 20 từ vựng',
      },
    ],
  },
  task: {
    api: (id) => path`${ADMIN_TASKS_API}/${id}/generate/from-sentences-simple`,
    contentField: 'task_id',
    errorLogText: 'Error generating task progress with AI:',
    sentencesLabel: 'Chọn câu để tạo nội dung',
    needsSentences: true,
    counts: [
      {
        name: 'review_count',
        label: 'Số câu Review trong quá trình học',
        initialCount: 10,
        min: 5,
        max: 30,
        hint: 'Tối đa 30 câu',
      },
    ],
  },
  conversation: {
    api: (id) => path`${ADMIN_CONVERSATIONS_API}/${id}/generate/from-sentences`,
    contentField: 'conversation_id',
    errorLogText: 'Error generating conversation messages:',
    sentencesLabel: 'Chọn câu mẫu để tạo hội thoại',
    needsSentences: true,
    counts: [
      {
        name: 'message_count',
        label: 'Số lượng đoạn hội thoại cần tạo',
        initialCount: 10,
        min: 5,
        max: 30,
        hint: 'Tối đa 30 đoạn hội thoại',
      },
    ],
  },
  listening: {
    api: (id) => path`${ADMIN_LISTENING_API}/exercises/${id}/generate/from-sentences`,
    contentField: 'exercise_id',
    errorLogText: 'Error generating listening exercise:',
    sentencesLabel: 'Chọn câu để tạo nội dung',
    needsSentences: false,
    counts: [
      {
        name: 'max_word_count',
        label: 'Số lượng từ tối đa',
        initialCount: 300,
        min: 300,
        max: 1000,
        hint: 'Tối đa 1000 từ vựng',
      },
      createQuestionCountField(1),
      {
        name: 'vocabulary_count',
        label: 'Số lượng từ vựng',
        initialCount: 10,
        min: 1,
        max: 20,
        hint: 'Tối đa 20 từ vựng',
      },
    ],
  },
  exam: {
    api: (id) => path`/exams/${id}/generate/from-sentences`,
    contentField: 'exam_id',
    errorLogText: 'Error generating exam:',
    sentencesLabel: 'Chọn câu để tạo nội dung',
    needsSentences: false,
    counts: [createQuestionCountField(5)],
  },
}

export async function generateContent(
  { api, contentField, errorLogText }: Generator,
  lessonId: number,
  contentId: number | undefined,
  options: object,
) {
  const body = { [contentField]: contentId, ...options }
  const response = await postOnce<{ data?: unknown }>(api(lessonId), errorLogText, body)
  if (contentField === 'exam_id') expectResult(response.data) // other responses may lack `data`
}
