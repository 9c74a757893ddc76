import type { ComponentType } from 'react'
import { ConversationForm } from '@/admin/records/conversation/ConversationForm'
import { ExamForm } from '@/admin/records/exam/ExamForm'
import { FlashcardSetForm } from '@/admin/records/flashcard/FlashcardSetForm'
import { ListeningExerciseForm } from '@/admin/records/listening/ListeningExerciseForm'
import { TaskForm } from '@/admin/records/task/TaskForm'
import type { LessonContentName, LessonType } from '@/records/course'

interface CreateFormProps {
  onSuccess: (saved: { id: number }) => void
  errorText: string
  onCancel: () => void
}

interface LessonKind {
  label: string
  /** Default name of a new lesson. */
  name: string
  /** Label of the field for the lesson's content. The kind of content comes from `getLessonTarget`. */
  contentLabel?: string
}

/** The lesson's form lists the types in this order. */
export const lessonKinds: Record<LessonType, LessonKind> = {
  task: { label: 'Bài học chính', name: 'Review', contentLabel: 'Chọn bài học chính' },
  flashcard: { label: 'Flashcard', name: 'Flashcard', contentLabel: 'Chọn flashcard' },
  listening: { label: 'Luyện nghe', name: 'Listening', contentLabel: 'Chọn bài nghe' },
  writing: {
    label: 'Luyện viết',
    name: 'Practice listening',
    contentLabel: 'Chọn bài luyện nghe',
  },
  speaking: { label: 'Luyện nói', name: 'Speaking', contentLabel: 'Chọn bài luyện nói' },
  translation: {
    label: 'Luyện dịch',
    name: 'Translation',
    contentLabel: 'Chọn bài luyện dịch',
  },
  conversation: {
    label: 'Nhập vai',
    name: 'Conversation',
    contentLabel: 'Chọn cuộc hội thoại',
  },
  exam: { label: 'Kiểm tra', name: 'Exam', contentLabel: 'Chọn bài kiểm tra' },
  quick: { label: 'Bài học cơ bản', name: 'Basic lesson' },
}

/** The forms that create new content from within the lesson's form. */
export const contentForms: Record<
  LessonContentName,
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
  listening_exercise: {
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
