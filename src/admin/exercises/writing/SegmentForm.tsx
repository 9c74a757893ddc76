import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { parseOrder, formatOrder, createSavingToasts } from '../forms'
import { createAdminWritingSegment, updateAdminWritingSegment } from './service'
import type { SentSegment, WritingSegment } from './types'

interface SegmentFormProps {
  exerciseId: string
  segment: WritingSegment | null
  onSaved: (sent: SentSegment) => void
  onCancel: () => void
}

export function SegmentForm({ exerciseId, segment, onSaved, onCancel }: SegmentFormProps) {
  const form = useRecordForm({
    initial: () => ({
      english_text: segment?.english_text ?? '',
      vietnamese_text: segment?.vietnamese_text ?? '',
      order: formatOrder(segment?.order),
    }),
    validate: ({ english_text, vietnamese_text }) => ({
      english_text: !english_text.trim() && 'Văn bản tiếng Anh là bắt buộc',
      vietnamese_text: !vietnamese_text.trim() && 'Văn bản tiếng Việt là bắt buộc',
    }),
    async save({ english_text, vietnamese_text, order }) {
      const body = {
        writing_id: exerciseId,
        english_text: english_text.trim(),
        vietnamese_text: vietnamese_text.trim(),
        order: parseOrder(order),
      }
      await (segment
        ? updateAdminWritingSegment(exerciseId, segment.id, body)
        : createAdminWritingSegment(exerciseId, body))
      return body
    },
    ...createSavingToasts('Phụ đề', segment ? 'cập nhật' : 'tạo', onSaved),
  })
  const textAreaRows = segment ? 2 : 1
  return (
    <Form takesFocus onSubmit={form.submit} className="space-y-4">
      <h3 className="font-semibold">
        {segment ? `Edit Subtitle #${segment.order ?? ''}` : 'Add New Segment'}
      </h3>
      <TextArea
        label="Văn bản tiếng Anh"
        hasRequiredMark
        rows={textAreaRows}
        {...form.field('english_text')}
      />
      <TextArea
        label="Văn bản tiếng Việt"
        hasRequiredMark
        rows={textAreaRows}
        {...form.field('vietnamese_text')}
      />
      <TextField
        label="Thứ tự"
        type="number"
        min={0}
        className="max-w-32"
        {...form.field('order')}
      />
      <FormButtons
        onCancel={onCancel}
        cancel={segment ? 'Cancel' : 'Hủy'}
        save={segment ? 'Update Subtitle' : 'Tạo'}
        form={form}
      />
    </Form>
  )
}
