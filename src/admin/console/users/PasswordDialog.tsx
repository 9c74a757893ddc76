import { Dialog } from '@/ui/Dialog'
import { TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { changeAdminUserPassword } from './service'
import type { AdminUser } from '@/admin/records/user/types'

/** Forgets what was typed whenever it closes: the next account must not get this one's password. */
export function PasswordDialog({ user, onClose }: { user: AdminUser; onClose: () => void }) {
  const form = useRecordForm({
    initial: { new_password: '' },
    save: ({ new_password }) => changeAdminUserPassword(user.id, new_password),
    onSaved() {
      toast.success('Password changed successfully')
      onClose()
    },
    onRefused: ({ message }) => toast.error(message ?? 'Failed to change password'),
  })

  return (
    <Dialog open title="Đổi mật khẩu" dismissable={false} onClose={onClose}>
      <Form onSubmit={form.submit} className="space-y-4">
        <TextField
          label="Mật khẩu mới"
          type="password"
          autoComplete="new-password"
          {...form.field('new_password')}
        />
        <FormButtons form={form} save="Đổi mật khẩu" onCancel={onClose} />
      </Form>
    </Dialog>
  )
}
