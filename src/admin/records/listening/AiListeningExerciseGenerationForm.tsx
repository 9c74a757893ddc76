import { type Opening, refreshAfterFailure } from '@/admin/kit/actions'
import { generate } from '@/admin/kit/generation'
import { Modal } from '@/admin/kit/overlays'
import { FormButtons, Options } from '@/admin/kit/parts'
import { type AiProvider, AiProviderSelect } from '@/admin/kit/selects'
import { notSavedToast, useRecordForm } from '@/admin/kit/useRecordForm'
import { LEVEL_CODES } from '@/admin/records/level/options'
import { CheckboxField, SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'

const initial = {
  aiProvider: 'chatgpt' as AiProvider,
  title: '',
  topic: '',
  level: 'B1',
  duration_minutes: '2',
  question_count: '5',
  vocabulary_count: '10',
  is_active: true,
}

const promptOf = (values: typeof initial) =>
  [
    `Topic: ${values.topic}`,
    ...(values.title ? [`Title: ${values.title}`] : []),
    `Minutes: ${values.duration_minutes}`,
    `Questions: ${values.question_count}`,
    `Vocabulary items: ${values.vocabulary_count}`,
  ].join('\n')

interface AiListeningExerciseGenerationFormProps {
  opening: Opening<unknown> | null
  title: string
  /** What its button says. */
  submit: string
  /** The lesson that the exercise is for. */
  lessonId?: number | null
  /** Loads the list that it adds to. */
  reload: () => void
}

/** Render it all the time: what was typed outlives the closing of the dialog. */
export function AiListeningExerciseGenerationForm({
  opening,
  title,
  submit,
  lessonId,
  reload,
}: AiListeningExerciseGenerationFormProps) {
  const form = useRecordForm({
    initial,
    save: (values) =>
      generate('listening-exercises', values.aiProvider, {
        prompt: promptOf(values),
        lesson_id: lessonId,
        count: 1,
        level: values.level,
        is_active: values.is_active,
      }).catch((failure: unknown) => {
        refreshAfterFailure(failure, reload)
        throw failure
      }),
    onSaved() {
      toast.success('Bài nghe đã được tạo thành công bằng AI!')
      reload()
      opening?.close()
      // Whatever was typed for the next one meanwhile stays.
      form.setValues((now) => (now === form.values ? initial : now))
    },
    onRefused: notSavedToast('Không thể tạo bài nghe bằng AI. Vui lòng thử lại sau.'),
  })
  const number = (name: 'duration_minutes' | 'question_count' | 'vocabulary_count') => ({
    type: 'number',
    star: true,
    required: true,
    ...form.field(name),
  })

  return (
    <Modal
      canLeave
      isOpen={opening !== null}
      title={title}
      reload={reload}
      onClose={opening?.close}
    >
      <Form onSubmit={form.submit} className="space-y-4">
        <AiProviderSelect
          value={form.values.aiProvider}
          onChange={({ target }) => form.set('aiProvider', target.value as AiProvider)}
          helpText="Chọn AI engine để tạo bài nghe"
        />
        <TextField
          label="Tiêu đề bài nghe"
          placeholder="Nhập tiêu đề hoặc để trống để AI tạo tự động"
          {...form.field('title')}
        />
        <TextField
          label="Chủ đề"
          star
          required
          placeholder="Ví dụ: Du lịch, Công nghệ, Môi trường..."
          {...form.field('topic')}
        />
        <SelectField label="Cấp độ" star required {...form.field('level')}>
          <Options of={LEVEL_CODES} />
        </SelectField>
        <TextField label="Thời lượng (phút)" min={1} max={10} {...number('duration_minutes')} />
        <TextField label="Số lượng câu hỏi" min={1} max={20} {...number('question_count')} />
        <TextField label="Số lượng từ vựng" min={0} max={30} {...number('vocabulary_count')} />
        <CheckboxField label="Kích hoạt ngay" {...form.checkbox('is_active')} />
        <FormButtons onCancel={opening?.close} save={submit} saving="Đang tạo..." form={form} />
      </Form>
    </Modal>
  )
}
