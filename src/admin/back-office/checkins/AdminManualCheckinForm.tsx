import { toDateInput } from '@/admin/kit/formats'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { alertRefusal, parseInteger } from '../gamification/parts'
import { createAdminCheckin } from './service'

interface AdminManualCheckinFormProps {
  onSubmit: () => void
  onCancel: () => void
}

export function AdminManualCheckinForm({ onSubmit, onCancel }: AdminManualCheckinFormProps) {
  const form = useRecordForm({
    initial: () => ({
      user_id: '',
      checkin_date: toDateInput(new Date()),
      xp_earned: '20',
    }),
    validate: ({ user_id, checkin_date, xp_earned }) => ({
      user_id: !user_id && 'User ID là bắt buộc',
      checkin_date: !checkin_date && 'Ngày checkin là bắt buộc',
      xp_earned: !(parseInteger(xp_earned) >= 0) && 'XP phải lớn hơn hoặc bằng 0',
    }),
    save: ({ user_id, checkin_date, xp_earned }) =>
      createAdminCheckin({
        user_id: parseInteger(user_id),
        checkin_date,
        xp_earned: parseInteger(xp_earned),
      }),
    onSaved: onSubmit,
    onRefused: alertRefusal,
  })
  const hint = 'mt-1 text-sm text-slate-600'
  return (
    // Turn off the browser's validation: it would hide the messages of this form.
    <Form noValidate onSubmit={form.submit} className="space-y-4">
      <div>
        <TextField
          label="User ID *"
          type="number"
          inputMode="numeric"
          placeholder="Nhập ID của user"
          {...form.field('user_id')}
        />
        <p className={hint}>ID của user cần thêm checkin (có thể tìm trong danh sách users)</p>
      </div>
      <TextField label="Ngày checkin *" type="date" {...form.field('checkin_date')} />
      <div>
        <TextField
          label="XP nhận được *"
          type="number"
          inputMode="numeric"
          min={0}
          placeholder="20"
          {...form.field('xp_earned')}
        />
        <p className={hint}>Số XP user sẽ nhận được từ checkin này (mặc định: 20)</p>
      </div>
      <p className="rounded-xl bg-yellow-50 p-4 text-sm text-yellow-950">
        <b>Lưu ý:</b> Việc thêm checkin thủ công sẽ ảnh hưởng đến chuỗi checkin của user. Hãy đảm
        bảo bạn hiểu rõ tác động trước khi thực hiện.
      </p>
      <FormButtons form={form} save="Tạo checkin" saving="Đang tạo..." onCancel={onCancel} />
    </Form>
  )
}
