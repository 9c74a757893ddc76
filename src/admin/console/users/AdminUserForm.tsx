import { toFormData } from '@/api/forms'
import { settings } from '@/settings'
import { CheckboxField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { FormButtons } from '@/admin/kit/parts'
import { UserRoleSelect } from '@/admin/kit/selects'
import { alertFailure } from '@/admin/kit/refusals'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { createAdminUser, updateAdminUser } from './service'
import type { AdminUser } from '@/admin/records/user/types'

interface AdminUserFormProps {
  user?: AdminUser
  onClose: () => void
  onSuccess: (user?: AdminUser) => void
}

export function AdminUserForm({ user, onClose, onSuccess }: AdminUserFormProps) {
  const form = useRecordForm({
    initial: {
      name: user?.name ?? '',
      email: user?.email ?? '',
      role: user?.role ?? 'user',
      password: settings.initialUserPassword,
      is_active: user?.is_active ?? true,
      avatar: (user?.avatar ?? null) as string | File | null,
    },
    save: ({ password, avatar, ...values }) => {
      const body = toFormData([
        ['name', values.name],
        ['email', values.email],
        ['role', values.role],
        ['password', user ? null : password],
        ['is_active', values.is_active],
        ['avatar', avatar || null],
      ])
      return user ? updateAdminUser(user.id, body) : createAdminUser(body)
    },
    onSaved: ({ data }) => onSuccess(data),
    onRefused: ({ failure }) => alertNotSaved(failure),
  })

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField label="Tên người dùng" {...form.field('name')} />
      <TextField label="Email" inputMode="email" autoCapitalize="none" {...form.field('email')} />
      <UserRoleSelect label="Vai trò" {...form.field('role')} />
      {!user && (
        <TextField
          label="Mật khẩu"
          type="password"
          autoComplete="new-password"
          {...form.field('password')}
        />
      )}
      <label className="block text-sm font-medium">
        Ảnh đại diện
        <input
          type="file"
          accept="image/*"
          className="mt-1 block w-full text-base font-normal file:mr-3 file:min-h-11 file:rounded-xl file:border file:border-line file:px-4 file:font-semibold file:hover:bg-slate-100"
          onChange={({ target }) => target.files?.[0] && form.set('avatar', target.files[0])}
        />
      </label>
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <FormButtons form={form} save={user ? 'Cập nhật' : 'Thêm mới'} onCancel={onClose} />
    </Form>
  )
}

const alertNotSaved = alertFailure('Error saving user:', 'Có lỗi xảy ra khi lưu người dùng')
