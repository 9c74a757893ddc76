import { useEffect } from 'react'
import type { ReloadableList } from '@/admin/kit/editableList'
import { refreshAfterFailure, reloadAfterChange } from '@/admin/kit/listChanges'
import type { Opening } from '@/admin/kit/opening'
import { generateContent } from '@/admin/kit/generation'
import { Modal } from '@/admin/kit/overlays'
import { FormButtons, type Option, Options } from '@/admin/kit/parts'
import { type AiProvider, AiProviderSelect } from '@/admin/kit/selects'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { LEVEL_CODES } from '@/admin/records/level/options'
import type { Lesson } from '@/records/course'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { LoadFailure } from '@/admin/kit/LoadFailure'
import { toast } from '@/ui/toast'

type LessonChoice = Pick<Lesson, 'id' | 'name'>

interface AiExamGenerationModalProps {
  opening: Opening<unknown> | null
  /** The list that gets the new exam. */
  list: ReloadableList
  /** The lesson chosen in the list's filter. The form starts with the same lesson. */
  selectedLesson: LessonChoice | null
  lessons: LessonChoice[]
  /** Loads the lessons again. Only set if they couldn't be loaded. */
  retryLessons?: () => void
}

const questionTypes: Option[] = [
  { value: 'multiple_choice', label: 'Trắc nghiệm' },
  { value: 'true_false', label: 'Đúng/Sai' },
  { value: 'fill_in_blank', label: 'Điền vào chỗ trống' },
  { value: 'matching', label: 'Nối câu' },
  { value: 'mixed', label: 'Hỗn hợp' },
]

const errorText = 'Không thể tạo bài kiểm tra. Vui lòng thử lại sau.'

/** The dialog that generates an exam with AI. Its form keeps the entered values for the next exam. */
export function AiExamGenerationModal({
  opening,
  list,
  selectedLesson,
  lessons,
  retryLessons,
}: AiExamGenerationModalProps) {
  const form = useRecordForm({
    initial: {
      aiProvider: 'chatgpt' as AiProvider,
      title: '',
      description: '',
      level: 'A1',
      lesson_id: '',
      question_count: '5',
      question_type: 'multiple_choice',
    },
    save: ({ aiProvider, lesson_id, question_count, ...request }) =>
      generateContent('exams', aiProvider, {
        ...request,
        lesson_id: Number(lesson_id),
        question_count: Number(question_count),
      }).catch((failure: unknown) => {
        refreshAfterFailure(failure, list.refreshSilently)
        throw failure
      }),
    onSaved() {
      toast.success('Bài kiểm tra đã được tạo thành công!')
      opening?.close()
      void reloadAfterChange(list)
    },
    onRefused(failure) {
      console.error('Failed to generate exam:', failure)
      toast.error(errorText)
    },
    failureTitle: errorText,
  })
  const lessonId = selectedLesson?.id
  useEffect(() => {
    if (lessonId) form.set('lesson_id', String(lessonId))
    // oxlint-disable-next-line react/exhaustive-deps -- only a new filter changes the lesson
  }, [lessonId])

  // The page loads only the first lessons, so the selected one may be missing.
  const isListed = lessons.some(({ id }) => id === lessonId)
  const lessonChoices = selectedLesson && !isListed ? [selectedLesson, ...lessons] : lessons

  return (
    <Modal
      canLeave
      isOpen={opening !== null}
      title="Tạo bài kiểm tra bằng AI"
      reload={list.refreshSilently}
      onClose={opening?.close}
    >
      <Form onSubmit={form.submit} className="space-y-4">
        <AiProviderSelect
          value={form.values.aiProvider}
          onChange={({ target }) => form.set('aiProvider', target.value as AiProvider)}
          helpText="Chọn AI engine để tạo bài kiểm tra"
        />
        <TextField
          label="Tiêu đề bài kiểm tra"
          required
          placeholder="Nhập tiêu đề bài kiểm tra"
          {...form.field('title')}
        />
        <TextArea
          label="Mô tả"
          placeholder="Nhập mô tả bài kiểm tra"
          {...form.field('description')}
        />
        <SelectField label="Cấp độ" required {...form.field('level')}>
          <Options of={LEVEL_CODES} />
        </SelectField>
        <SelectField label="Bài học" required {...form.field('lesson_id')}>
          <option value="">Chọn bài học</option>
          {lessonChoices.map(({ id, name }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
        </SelectField>
        {retryLessons && (
          <LoadFailure retry={retryLessons}>Không thể tải danh sách bài học</LoadFailure>
        )}
        <TextField
          label="Số lượng câu hỏi"
          type="number"
          required
          min={1}
          max={20}
          {...form.field('question_count')}
        />
        <SelectField label="Loại câu hỏi" required {...form.field('question_type')}>
          <Options of={questionTypes} />
        </SelectField>
        <FormButtons
          onCancel={opening?.close}
          save="Tạo bài kiểm tra"
          saving="Đang tạo..."
          form={form}
        />
      </Form>
    </Modal>
  )
}
