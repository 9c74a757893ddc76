import { FormButtons, Options } from '@/admin/kit/parts'
import { failureToasts } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { CheckboxField, SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { createAdminVoice, updateAdminVoice } from '@/admin/records/voice/service'
import { VOICE_GENDER_OPTIONS, type Voice, type VoiceFormRecord } from '@/admin/records/voice/types'

interface VoiceFormProps {
  voice: Voice | undefined
  onSaved: (saved: Voice) => void
  onCancel: () => void
}

export function VoiceForm({ voice, onSaved, onCancel }: VoiceFormProps) {
  const form = useRecordForm({
    initial: (): VoiceFormRecord => ({
      name: voice?.name ?? '',
      gender: voice?.gender || 'female',
      accent: voice?.accent ?? '',
      is_active: voice?.is_active ?? true,
    }),
    validate: ({ name, gender }) => ({
      name: !name.trim() && 'Tên giọng đọc không được để trống',
      gender: !gender && 'Giới tính không được để trống',
    }),
    save: (fields) => (voice ? updateAdminVoice(voice.id, fields) : createAdminVoice(fields)),
    onSaved({ data }) {
      toast.success(voice ? 'Cập nhật giọng đọc thành công' : 'Tạo giọng đọc thành công')
      onSaved(data)
    },
    ...failureToasts,
  })

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField
        label="Tên giọng đọc"
        hasRequiredMark
        placeholder="Nhập tên giọng đọc (ví dụ: Anna, John...)"
        {...form.field('name')}
      />
      <SelectField label="Giới tính" hasRequiredMark {...form.field('gender')}>
        <option value="">Chọn giới tính</option>
        <Options of={VOICE_GENDER_OPTIONS} />
      </SelectField>
      <TextField
        label="Giọng địa phương"
        placeholder="Nhập giọng địa phương (ví dụ: American, British, Australian...)"
        {...form.field('accent')}
      />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <FormButtons
        form={form}
        save={voice ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}
