import type { ComponentProps } from 'react'
import { FormButtons } from '@/admin/kit/parts'
import { TaskProgressTypeSelect } from '@/admin/kit/selects'
import { TranslationFieldsEditor } from '@/admin/kit/TranslationFieldsEditor'
import { readTranslationsOrEmpty, stringifyTranslations } from '@/admin/kit/translations'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { SentencePicker } from '@/admin/records/sentence/SentencePicker'
import { toFormData } from '@/api/forms'
import { storageUrl } from '@/api/media'
import type { TaskProgressType } from '@/records/taskTypes'
import { CheckboxField, SelectField, TextArea, TextField } from '@/ui/fields'
import { FileField } from '@/ui/FileField'
import { Form } from '@/ui/Form'
import { createAdminTaskProgress, updateAdminTaskProgress } from './service'
import type { TaskProgress } from './types'

interface TaskProgressFormProps {
  taskId: string
  taskProgress: TaskProgress | undefined
  onClose: () => void
  onSaved: (sent: Partial<TaskProgress>) => void
}

const textFields = [
  'name',
  'src',
  'description',
  'expected_response',
  'suggest',
  'blank_order',
  'sentence_id',
  'sentence_play_audio',
  'question_id',
] as const

type TextValues<Text = string> = Record<(typeof textFields)[number], Text>

const typesWithHiddenWords = ['fill', 'speak_hidden', 'listen_repeat']

const AudioLanguageSelect = (props: Omit<ComponentProps<typeof SelectField>, 'children'>) => (
  <SelectField {...props}>
    <option value="">Chọn ngôn ngữ phát âm thanh</option>
    <option value="en">Phát câu tiếng anh</option>
    <option value="vi">Phát câu tiếng việt</option>
  </SelectField>
)

export function TaskProgressForm({
  taskId,
  taskProgress: step,
  onClose,
  onSaved,
}: TaskProgressFormProps) {
  const form = useRecordForm({
    initial: () => ({
      ...(Object.fromEntries(
        textFields.map((name) => [name, String(step?.[name] ?? '')]),
      ) as TextValues),
      type: step?.type ?? '',
      order: String(step?.order ?? 0),
      isActive: step ? step.is_active : true,
      translations: readTranslationsOrEmpty(step?.translations),
      thumbnail: undefined as File | null | undefined,
      sentence: step?.sentence,
    }),
    validate: ({ type, order }) => ({
      type: !type && 'Loại Task là bắt buộc',
      order: Number(order) < 0 && 'Thứ tự phải là số dương',
    }),
    async save({ type, order, isActive, translations, sentence, ...values }) {
      // Empty fields are sent as empty texts, except those that are null in the stored step.
      const sent = Object.fromEntries(
        textFields.map((name) => [name, values[name] || (step && step[name] == null ? null : '')]),
      ) as TextValues<string | null>
      const body = toFormData([
        ['task_id', taskId],
        ...Object.entries(sent),
        ['type', type],
        ['order', order],
        // The API expects `isActive` here, but `is_active` for all other records.
        ['isActive', isActive],
        ['translations', stringifyTranslations(translations)],
        ['thumbnail', values.thumbnail],
      ])
      await (step
        ? updateAdminTaskProgress(taskId, step.id, body)
        : createAdminTaskProgress(taskId, body))
      return {
        ...sent,
        sentence_id: Number(sent.sentence_id) || null,
        sentence,
        type: type as TaskProgressType,
        // If the order is empty, the server appends the step.
        order: order ? Number(order) : undefined,
        is_active: isActive,
        translations,
      }
    },
    onSaved,
    onRefused(failure) {
      console.error('Error saving task:', failure)
      return 'Không thể lưu tác vụ'
    },
  })
  const { type, sentence_id, thumbnail } = form.values
  const isGuide = type === 'guide'
  const isVideo = type === 'video'
  const isSpoken = type !== '' && !isGuide && !isVideo

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TaskProgressTypeSelect label="Loại tác vụ" {...form.field('type')} />
      {isVideo && <TextField label="URL Video" {...form.field('src')} />}
      {isGuide && (
        <>
          <TextField label="Tiêu đề" {...form.field('name')} />
          <TextArea label="Mô tả" rows={2} {...form.field('description')} />
        </>
      )}
      {isSpoken && (
        <>
          <SentencePicker
            label="Chọn đoạn hội thoại"
            value={Number(sentence_id) || null}
            sentence={form.values.sentence}
            onChange={(id, sentence) => {
              form.set('sentence_id', String(id))
              form.set('sentence', sentence)
            }}
          />
          <TextArea
            label="Kết quả chấp nhận (Tùy chọn)"
            rows={2}
            placeholder="Phân cách các câu bằng dấu hai chấm (;) ví dụ: It's chilly; It is chilly"
            {...form.field('expected_response')}
          />
          <AudioLanguageSelect
            label="Tùy chọn phát âm thanh"
            {...form.field('sentence_play_audio')}
          />
          <TextArea label="Gợi ý" rows={2} {...form.field('suggest')} />
        </>
      )}
      {typesWithHiddenWords.includes(type) && (
        <TextField label="Ví trí từ ẩn (VD: 0,1,2,3)" {...form.field('blank_order')} />
      )}
      {!isVideo && (
        <FileField
          label="Ảnh mô tả"
          kind="image"
          choose="Chọn ảnh"
          change="Đổi ảnh"
          stored={step?.thumbnail && storageUrl(step.thumbnail)}
          value={thumbnail}
          onChange={(file) => form.set('thumbnail', file)}
        />
      )}
      {isGuide && (
        <TranslationFieldsEditor
          formData={form.values}
          setFormData={form.setValues}
          fields={[
            { name: 'name', label: 'Tên', required: true },
            { name: 'description', label: 'Mô tả', type: 'textarea' },
          ]}
        />
      )}
      <TextField label="Thứ tự (Để trống tự động tăng)" type="number" {...form.field('order')} />
      <CheckboxField label="Kích hoạt" {...form.checkbox('isActive')} />
      <FormButtons onCancel={onClose} save={step ? 'Cập nhật' : 'Thêm mới'} form={form} />
    </Form>
  )
}
