import { useState } from 'react'
import { generate } from '@/admin/kit/generation'
import { FormButtons } from '@/admin/kit/parts'
import { type AiProvider, AiProviderSelect } from '@/admin/kit/selects'
import { refusalText, useRecordForm } from '@/admin/kit/useRecordForm'
import { SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { Notice } from '@/ui/Notice'

interface AiSentenceGenerationFormProps {
  /** Gets the answer, with the sentences that were made. */
  onSuccess: (answer: { sentences?: unknown[] }) => void
}

export function AiSentenceGenerationForm({ onSuccess }: AiSentenceGenerationFormProps) {
  const [error, setError] = useState('')
  const form = useRecordForm({
    initial: { aiProvider: 'gemini' as AiProvider, topic: '', level: 'A1', count: '5' },
    save({ aiProvider, count, ...request }) {
      setError('')
      return generate('sentences', aiProvider, { ...request, count: Number(count) })
    },
    onSaved: (answer) => answer.success && onSuccess(answer),
    onRefused({ failure }) {
      console.error('Error generating sentences:', failure)
      setError(refusalText(failure, 'Có lỗi xảy ra khi tạo câu'))
    },
  })
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      {error && <Notice kind="error">{error}</Notice>}
      <AiProviderSelect
        value={form.values.aiProvider}
        onChange={({ target }) => form.set('aiProvider', target.value as AiProvider)}
        helpText="Chọn AI engine để tạo câu"
        disabled={form.busy}
      />
      <TextField
        label="Chủ đề"
        required
        placeholder="Nhập chủ đề (ví dụ: Greeting, Shopping, Travel...)"
        {...form.field('topic')}
      />
      <SelectField label="Cấp độ" required {...form.field('level')}>
        {['A1', 'A2', 'B1', 'B2', 'C1', 'C2'].map((level) => (
          <option key={level}>{level}</option>
        ))}
      </SelectField>
      <div>
        <TextField
          label="Số lượng câu"
          type="number"
          min={1}
          max={50}
          required
          {...form.field('count')}
        />
        <p className="mt-1 text-sm text-slate-600">Tối đa 50 câu</p>
      </div>
      <FormButtons busy={form.busy} save="Tạo câu" saving="Đang tạo..." />
    </Form>
  )
}
