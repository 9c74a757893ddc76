/*
 * Shows a dialog in which an administrator describes a listening exercise and has an AI provider
 * generate it. On submit, the entered values become a prompt, which is sent with the lesson, the
 * level and the active state. After a success the dialog closes, the list reloads and the form
 * returns to its initial values. After a failure the list may need a refresh too, and the form
 * still receives the error.
 */
import type { ReloadableList } from '@/admin/kit/editableList'
import { refreshAfterFailure, reloadAfterChange } from '@/admin/kit/listChanges'
import type { Opening } from '@/admin/kit/opening'
import { generateContent } from '@/admin/kit/generation'
import { Modal } from '@/admin/kit/overlays'
import { FormButtons, Options } from '@/admin/kit/parts'
import { type AiProvider, AiProviderSelect } from '@/admin/kit/selects'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { LEVEL_CODES } from '@/admin/records/level/options'
import { CheckboxField, SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'

/**
 * The numbers are kept as text, as the inputs deliver them. They are only inserted into the
 * prompt, so nothing converts them.
 */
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

/**
 * Writes one line for each detail. Without a title its line is left out entirely, so "Topic:
 * Airports" is followed directly by "Minutes: 3".
 */
const createPrompt = (values: typeof initial) =>
  [
    `Topic: ${values.topic}`,
    ...(values.title ? [`Title: ${values.title}`] : []),
    `Minutes: ${values.duration_minutes}`,
    `Questions: ${values.question_count}`,
    `Vocabulary items: ${values.vocabulary_count}`,
  ].join('\n')

interface AiListeningExerciseGenerationFormProps {
  /**
   * Null while the dialog is closed, which is why the handlers below use `opening?.`.
   */
  opening: Opening<unknown> | null
  title: string
  /** Text of the submit button. */
  submit: string
  /** The lesson that gets the new exercise. */
  lessonId: number | null | undefined
  /** The list that gets the new exercise. */
  list: ReloadableList
}

const errorText = 'Không thể tạo bài nghe bằng AI. Vui lòng thử lại sau.'

/** Keep this component mounted while the dialog is closed, so that the entered values are kept. */
export function AiListeningExerciseGenerationForm({
  opening,
  title,
  submit,
  lessonId,
  list,
}: AiListeningExerciseGenerationFormProps) {
  const form = useRecordForm({
    initial,
    // The level and the active state are request fields and not lines of the prompt. `count` asks
    // for a single exercise.
    save: (values) =>
      generateContent('listening-exercises', values.aiProvider, {
        prompt: createPrompt(values),
        lesson_id: lessonId,
        count: 1,
        level: values.level,
        is_active: values.is_active,
      }).catch((failure: unknown) => {
        // The failure has to be thrown again after the refresh. Otherwise the promise would be
        // fulfilled, and the form would treat the failed generation as saved.
        refreshAfterFailure(failure, list.refreshSilently)
        throw failure
      }),
    // The dialog closes without waiting for the list, which reloads in the background. The reset
    // compares the values by identity, so an edit, which creates a new object, keeps them from
    // being replaced.
    onSaved() {
      toast.success('Bài nghe đã được tạo thành công bằng AI!')
      opening?.close()
      void reloadAfterChange(list)
      // Reset the form, unless the user has already entered values for the next exercise.
      form.setValues((current) => (current === form.values ? initial : current))
    },
    onRefused: () => toast.error(errorText),
    failureTitle: errorText,
  })
  // Holds what the three number inputs share. Their limits differ and are set where each one is
  // rendered.
  const numberField = (name: 'duration_minutes' | 'question_count' | 'vocabulary_count') => ({
    type: 'number',
    hasRequiredMark: true,
    required: true,
    ...form.field(name),
  })

  return (
    <Modal
      canLeave
      isOpen={opening !== null}
      title={title}
      reload={list.refreshSilently}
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
          hasRequiredMark
          required
          placeholder="Ví dụ: Du lịch, Công nghệ, Môi trường..."
          {...form.field('topic')}
        />
        <SelectField label="Cấp độ" hasRequiredMark required {...form.field('level')}>
          <Options of={LEVEL_CODES} />
        </SelectField>
        <TextField
          label="Thời lượng (phút)"
          min={1}
          max={10}
          {...numberField('duration_minutes')}
        />
        <TextField label="Số lượng câu hỏi" min={1} max={20} {...numberField('question_count')} />
        <TextField label="Số lượng từ vựng" min={0} max={30} {...numberField('vocabulary_count')} />
        <CheckboxField label="Kích hoạt ngay" {...form.checkbox('is_active')} />
        <FormButtons onCancel={opening?.close} save={submit} saving="Đang tạo..." form={form} />
      </Form>
    </Modal>
  )
}
