import { toFormData } from '@/api/forms'
import { settings } from '@/settings'
import { CheckboxField, Field, TextField } from '@/ui/fields'
import { FileInput } from '@/ui/FileInput'
import { Form } from '@/ui/Form'
import { FormButtons } from '@/admin/kit/parts'
import { UserRoleSelect } from '@/admin/kit/selects'
import { alertReason } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { createAdminUser, updateAdminUser } from './service'
import type { AdminUser } from '@/admin/records/user/types'

interface AdminUserFormProps {
  user: AdminUser | undefined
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
        // Without a new file, the address of the stored picture goes back to the server.
        ['avatar', avatar || null],
      ])
      return user ? updateAdminUser(user.id, body) : createAdminUser(body)
    },
    onSaved: ({ data }) => onSuccess(data),
    onRefused: (failure) => alertNotSaved(failure),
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
      <Field label="Ảnh đại diện" errors={form.errorsOf('avatar')}>
        {(control) => (
          <FileInput
            {...control}
            accept="image/*"
            onFile={(file) => form.set('avatar', file ?? user?.avatar ?? null)}
          />
        )}
      </Field>
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <FormButtons form={form} save={user ? 'Cập nhật' : 'Thêm mới'} onCancel={onClose} />
    </Form>
  )
}

const alertNotSaved = alertReason('Có lỗi xảy ra khi lưu người dùng')
