import { useState } from 'react'
import { generate } from '@/admin/kit/generation'
import { FormButtons, Options } from '@/admin/kit/parts'
import { type AiProvider, AiProviderSelect } from '@/admin/kit/selects'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { LEVEL_OPTIONS } from '@/admin/records/level/options'
import { serverError } from '@/api/request'
import { SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { Notice } from '@/ui/Notice'

interface AiConversationGenerationFormProps {
  onClose: () => void
  onSuccess: () => void
}

export function AiConversationGenerationForm({
  onClose,
  onSuccess,
}: AiConversationGenerationFormProps) {
  const [error, setError] = useState('')
  const form = useRecordForm({
    initial: { aiProvider: 'chatgpt' as AiProvider, topic: '', level: 'A1', count: '5' },
    save({ aiProvider, count, ...request }) {
      setError('')
      return generate('conversations', aiProvider, {
        ...request,
        count: Number.parseInt(count, 10),
      })
    },
    onSaved: onSuccess,
    onRefused: ({ failure }) =>
      setError(serverError(failure) ?? 'Có lỗi xảy ra khi tạo cuộc trò chuyện'),
  })
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      {error && <Notice kind="error">{error}</Notice>}
      <AiProviderSelect
        value={form.values.aiProvider}
        onChange={({ target }) => form.set('aiProvider', target.value as AiProvider)}
        helpText="Chọn AI engine để tạo cuộc trò chuyện"
        disabled={form.busy}
      />
      <TextField
        label="Chủ đề"
        required
        placeholder="Nhập chủ đề cuộc trò chuyện"
        {...form.field('topic')}
      />
      <SelectField label="Cấp độ" required {...form.field('level')}>
        <Options of={LEVEL_OPTIONS} />
      </SelectField>
      <div>
        <TextField
          label="Số lượng câu hội thoại"
          type="number"
          min={1}
          max={20}
          required
          {...form.field('count')}
        />
        <p className="mt-1 text-sm text-slate-600">Tối thiểu 1, tối đa 20 câu</p>
      </div>
      <FormButtons
        busy={form.busy}
        holdsCancel
        save="Tạo cuộc trò chuyện"
        saving="Đang xử lý..."
        onCancel={onClose}
      />
    </Form>
  )
}
