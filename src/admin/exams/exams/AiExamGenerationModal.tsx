import { useEffect, useState } from 'react'
import { generate } from '@/admin/kit/generation'
import { FormButtons, type Option, Options } from '@/admin/kit/parts'
import { type AiProvider, AiProviderSelect } from '@/admin/kit/selects'
import { LEVEL_CODES } from '@/admin/records/level/options'
import type { Lesson } from '@/records/course'
import { useAction } from '@/ui/action'
import { Dialog } from '@/ui/Dialog'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'

type Choice = Pick<Lesson, 'id' | 'name'>

interface AiExamGenerationModalProps {
  isOpen: boolean
  onClose: () => void
  onSuccess: () => void
  /** Chosen when the dialog opens. */
  selectedLesson: Choice | null
  lessons: Choice[]
}

const questionTypes: Option[] = [
  { value: 'multiple_choice', label: 'Trắc nghiệm' },
  { value: 'true_false', label: 'Đúng/Sai' },
  { value: 'fill_in_blank', label: 'Điền vào chỗ trống' },
  { value: 'matching', label: 'Nối câu' },
  { value: 'mixed', label: 'Hỗn hợp' },
]

/** Keeps its values while it is closed, for the next exam. */
export function AiExamGenerationModal({
  isOpen,
  onClose,
  onSuccess,
  selectedLesson,
  lessons,
}: AiExamGenerationModalProps) {
  const [aiProvider, setAiProvider] = useState<AiProvider>('chatgpt')
  const [values, setValues] = useState({
    title: '',
    description: '',
    level: 'A1',
    lesson_id: '',
    question_count: '5',
    question_type: 'multiple_choice',
  })
  const lessonId = selectedLesson?.id
  useEffect(() => {
    if (lessonId) setValues((old) => ({ ...old, lesson_id: String(lessonId) }))
  }, [lessonId])

  // The page knows the first lessons alone.
  const isListed = lessons.some(({ id }) => id === lessonId)
  const choices = selectedLesson && !isListed ? [selectedLesson, ...lessons] : lessons

  const field = (name: keyof typeof values) => ({
    value: values[name],
    onChange: (value: string) => setValues((old) => ({ ...old, [name]: value })),
  })
  const [submit, busy] = useAction(async () => {
    const { lesson_id, question_count } = values
    try {
      await generate('exams', aiProvider, {
        ...values,
        lesson_id: Number(lesson_id),
        question_count: Number(question_count),
      })
    } catch (failure) {
      console.error('Failed to generate exam:', failure)
      toast.error('Không thể tạo bài kiểm tra. Vui lòng thử lại sau.')
      return
    }
    toast.success('Bài kiểm tra đã được tạo thành công!')
    onSuccess()
    onClose()
  })

  return (
    <Dialog open={isOpen} title="Tạo bài kiểm tra bằng AI" width="max-w-lg" onClose={onClose}>
      <Form onSubmit={submit} className="space-y-4">
        <AiProviderSelect
          value={aiProvider}
          onChange={({ target }) => setAiProvider(target.value as AiProvider)}
          helpText="Chọn AI engine để tạo bài kiểm tra"
        />
        <TextField
          label="Tiêu đề bài kiểm tra"
          required
          placeholder="Nhập tiêu đề bài kiểm tra"
          {...field('title')}
        />
        <TextArea label="Mô tả" placeholder="Nhập mô tả bài kiểm tra" {...field('description')} />
        <SelectField label="Cấp độ" required {...field('level')}>
          <Options of={LEVEL_CODES} />
        </SelectField>
        <SelectField label="Bài học" required {...field('lesson_id')}>
          <option value="">Chọn bài học</option>
          {choices.map(({ id, name }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
        </SelectField>
        <TextField
          label="Số lượng câu hỏi"
          type="number"
          required
          min={1}
          max={20}
          {...field('question_count')}
        />
        <SelectField label="Loại câu hỏi" required {...field('question_type')}>
          <Options of={questionTypes} />
        </SelectField>
        <FormButtons onCancel={onClose} save="Tạo bài kiểm tra" saving="Đang tạo..." busy={busy} />
      </Form>
    </Dialog>
  )
}
