import { parseOrder, formatOrder, createSavingToasts } from '@/admin/exercises/forms'
import { isJson } from '@/admin/kit/checks'
import { FormButtons, Options } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { ListeningQuestion } from '@/admin/records/listening/types'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { createAdminListeningQuestion, updateAdminListeningQuestion } from '../service'

const types = [
  { value: 'mcq', label: 'Trắc nghiệm' },
  { value: 'drag_drop', label: 'Kéo thả' },
  { value: 'fill_blank', label: 'Điền vào chỗ trống' },
  { value: 'speaking', label: 'Nói' },
  { value: 'writing', label: 'Viết' },
]

interface ListeningQuestionFormProps {
  exerciseId: string
  question: ListeningQuestion | undefined
  goBack: () => void
}

export function ListeningQuestionForm({
  exerciseId,
  question,
  goBack,
}: ListeningQuestionFormProps) {
  const hadMetadata = question?.metadata != null
  const form = useRecordForm({
    initial: () => ({
      question_text: question?.question_text ?? '',
      type: question?.type ?? 'mcq',
      points: String(question?.points ?? 1),
      instruction: question?.instruction ?? '',
      order: formatOrder(question?.order),
      metadata: hadMetadata ? JSON.stringify(question.metadata, null, 2) : '',
    }),
    validate: ({ question_text, metadata }) => ({
      question_text: !question_text && 'Nội dung câu hỏi là bắt buộc',
      metadata: metadata !== '' && !isJson(metadata) && 'Định dạng JSON không hợp lệ',
    }),
    save({ points, order, metadata, ...texts }) {
      const body = {
        listening_exercise_id: question?.listening_exercise_id ?? exerciseId,
        ...texts,
        points: points ? Number(points) : null,
        order: parseOrder(order),
        // Send null to clear stored metadata: the server keeps fields that are missing in the request.
        metadata: metadata ? JSON.parse(metadata) : hadMetadata ? null : undefined,
      }
      return question
        ? updateAdminListeningQuestion(question.id, body)
        : createAdminListeningQuestion(body)
    },
    ...createSavingToasts('Câu hỏi', question ? 'cập nhật' : 'tạo', goBack),
  })
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextArea
        label="Nội dung câu hỏi"
        hasRequiredMark
        rows={2}
        {...form.field('question_text')}
      />
      <div className="grid gap-4 md:grid-cols-2">
        <SelectField label="Loại câu hỏi" hasRequiredMark {...form.field('type')}>
          <Options of={types} />
        </SelectField>
        <TextField label="Điểm" type="number" min={1} {...form.field('points')} />
      </div>
      <TextArea label="Hướng dẫn" rows={2} {...form.field('instruction')} />
      <TextField label="Thứ tự" type="number" min={0} {...form.field('order')} />
      <div className="[&_textarea]:font-mono">
        <TextArea
          label="Dữ liệu bổ sung (JSON)"
          rows={4}
          placeholder='{"key": "value"}'
          spellCheck={false}
          {...form.field('metadata')}
        />
        <p className="mt-1 text-sm text-slate-600">
          Cho điền vào chỗ trống: {'{"blank_positions": [10, 25], "case_sensitive": false}'}
          <br />
          Cho kéo thả: {'{"drop_zones": ["zone1", "zone2"], "item_groups": ["group1", "group2"]}'}
        </p>
      </div>
      <FormButtons
        onCancel={goBack}
        save={question ? 'Cập nhật câu hỏi' : 'Tạo câu hỏi'}
        form={form}
      />
    </Form>
  )
}
