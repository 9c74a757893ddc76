import { TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { HiddenUserName } from '@/ui/HiddenUserName'
import { toast } from '@/ui/toast'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { changeAdminUserPassword } from './service'
import type { AdminUser } from '@/admin/records/user/types'

export function PasswordForm({ user, onClose }: { user: AdminUser; onClose: () => void }) {
  const form = useRecordForm({
    initial: { new_password: '' },
    save: ({ new_password }) => changeAdminUserPassword(user.id, new_password),
    onSaved() {
      toast.success('Password changed successfully')
      onClose()
    },
    onRefused: (_, { errorSummary }) => toast.error(errorSummary ?? 'Failed to change password'),
  })

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <p className="break-words">
        Người dùng: {user.name} ({user.email})
      </p>
      <HiddenUserName email={user.email} />
      <TextField
        label="Mật khẩu mới"
        type="password"
        autoComplete="new-password"
        {...form.field('new_password')}
      />
      <FormButtons form={form} save="Đổi mật khẩu" onCancel={onClose} />
    </Form>
  )
}
