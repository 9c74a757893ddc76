import { FormButtons, Options } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import { AdminOptions } from './AdminOptions'
import { fetchAdminLeadAdmins } from './service'
import { type Lead, type LeadFields, leadSources, leadStatuses } from './types'

interface AdminLeadFormProps {
  lead: Lead | undefined
  onSubmit: (lead: LeadFields) => Promise<unknown>
  onCancel: () => void
}

const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text)

export function AdminLeadForm({ lead, onSubmit, onCancel }: AdminLeadFormProps) {
  const admins = useLoaded(null, fetchAdminLeadAdmins)
  const form = useRecordForm<LeadFields>({
    initial: {
      name: lead?.name ?? '',
      email: lead?.email ?? '',
      phone: lead?.phone ?? '',
      source: lead?.source ?? '',
      status: lead?.status ?? 'new',
      assigned_to: String(lead?.assigned_to ?? ''),
      notes: lead?.notes ?? '',
    },
    validate: ({ name, email }) => ({
      name: !name.trim() && 'Vui lòng nhập tên',
      email: email.trim() ? !isEmail(email) && 'Email không hợp lệ' : 'Vui lòng nhập email',
    }),
    onInvalid: (errors) => toast.error(Object.values(errors).flat()[0]),
    save: onSubmit,
    onSaved: () => toast.success(`${lead ? 'Cập nhật' : 'Tạo'} lead thành công`),
    onRefused: (_, { errorSummary }) => toast.error(errorSummary ?? 'Có lỗi xảy ra'),
  })
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField
          label="Tên"
          hasRequiredMark
          required
          placeholder="Nhập tên lead"
          {...form.field('name')}
        />
        <TextField
          label="Email"
          hasRequiredMark
          required
          type="email"
          placeholder="Nhập email"
          {...form.field('email')}
        />
        <TextField
          label="Số điện thoại"
          type="tel"
          placeholder="Nhập số điện thoại"
          {...form.field('phone')}
        />
        <SelectField label="Nguồn" {...form.field('source')}>
          <option value="">Chọn nguồn</option>
          <Options of={leadSources} />
        </SelectField>
        <SelectField label="Trạng thái" {...form.field('status')}>
          <Options of={leadStatuses} />
        </SelectField>
        <div className="space-y-2">
          <SelectField
            label="Phân công cho Admin"
            disabled={admins.loading}
            {...form.field('assigned_to')}
          >
            <option value="">Chưa phân công</option>
            <AdminOptions admins={admins.data?.data} lead={lead} />
          </SelectField>
          {admins.loading && <p className="text-sm text-slate-600">Đang tải danh sách admin...</p>}
          <IfLoadFailed of={admins}>Không thể tải danh sách admin.</IfLoadFailed>
        </div>
      </div>
      <TextArea
        label="Ghi chú"
        rows={4}
        placeholder="Nhập ghi chú về lead..."
        {...form.field('notes')}
      />
      <FormButtons
        form={form}
        save={lead ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}
