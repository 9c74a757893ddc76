import type { ComponentType } from 'react'
import { ConversationForm } from '@/admin/records/conversation/ConversationForm'
import { ExamForm } from '@/admin/records/exam/ExamForm'
import { FlashcardSetForm } from '@/admin/records/flashcard/FlashcardSetForm'
import { ListeningExerciseForm } from '@/admin/records/listening/ListeningExerciseForm'
import { TaskForm } from '@/admin/records/task/TaskForm'
import type { LessonType } from '@/records/course'
import type { ContentName } from './contents'

interface CreateFormProps {
  onSuccess: (saved: { id: number }) => void
  errorText: string
  onCancel: () => void
}

interface LessonKind {
  label: string
  /** Default name of a new lesson. */
  name: string
  /** The kind of content and the label of its field. Lessons without content open their topic. */
  content?: [kind: ContentName, label: string]
}

/** The lesson's form lists the types in this order. */
export const lessonKinds: Record<LessonType, LessonKind> = {
  task: { label: 'Bài học chính', name: 'Review', content: ['task', 'Chọn bài học chính'] },
  flashcard: { label: 'Flashcard', name: 'Flashcard', content: ['flashcard', 'Chọn flashcard'] },
  listening: { label: 'Luyện nghe', name: 'Listening', content: ['listening', 'Chọn bài nghe'] },
  writing: {
    label: 'Luyện viết',
    name: 'Practice listening',
    content: ['listening', 'Chọn bài luyện nghe'],
  },
  speaking: { label: 'Luyện nói', name: 'Speaking', content: ['listening', 'Chọn bài luyện nói'] },
  translation: {
    label: 'Luyện dịch',
    name: 'Translation',
    content: ['listening', 'Chọn bài luyện dịch'],
  },
  conversation: {
    label: 'Nhập vai',
    name: 'Conversation',
    content: ['conversation', 'Chọn cuộc hội thoại'],
  },
  exam: { label: 'Kiểm tra', name: 'Exam', content: ['exam', 'Chọn bài kiểm tra'] },
  quick: { label: 'Bài học cơ bản', name: 'Basic lesson' },
}

/** The forms that create new content from within the lesson's form. */
export const contentForms: Record<
  ContentName,
  { title: string; successText: string; Form: ComponentType<CreateFormProps> }
> = {
  task: {
    title: 'Tạo bài học chính mới',
    successText: 'Bài học chính đã được tạo thành công!',
    Form: (props) => <TaskForm {...props} submitButtonText="Tạo bài học chính" />,
  },
  flashcard: {
    title: 'Flashcard',
    successText: 'Flashcard đã được tạo thành công!',
    Form: FlashcardSetForm,
  },
  listening: {
    title: 'Tạo bài luyện nghe mới',
    successText: 'Bài luyện nghe đã được tạo thành công!',
    Form: ListeningExerciseForm,
  },
  conversation: {
    title: 'Tạo cuộc hội thoại mới',
    successText: 'Cuộc hội thoại đã được tạo thành công!',
    Form: ConversationForm,
  },
  exam: {
    title: 'Tạo bài kiểm tra mới',
    successText: 'Bài kiểm tra đã được tạo thành công!',
    Form: (props) => <ExamForm {...props} hasTitle={false} />,
  },
}
