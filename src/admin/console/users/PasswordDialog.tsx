import { useState } from 'react'
import { serverMessage } from '@/api/request'
import { useAction } from '@/ui/action'
import { Dialog } from '@/ui/Dialog'
import { TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { FormButtons } from '@/admin/kit/parts'
import { changeAdminUserPassword } from './service'
import type { AdminUser } from '@/admin/records/user/types'

/** Forgets what was typed whenever it closes: the next account must not get this one's password. */
export function PasswordDialog({ user, onClose }: { user: AdminUser; onClose: () => void }) {
  const [password, setPassword] = useState('')
  const [change, busy] = useAction(async () => {
    try {
      await changeAdminUserPassword(user.id, password)
      toast.success('Password changed successfully')
      onClose()
    } catch (failure) {
      toast.error(serverMessage(failure) ?? 'Failed to change password')
    }
  })

  return (
    <Dialog open title="Đổi mật khẩu" dismissable={false} onClose={onClose}>
      <Form onSubmit={change} className="space-y-4">
        <TextField
          label="Mật khẩu mới"
          type="password"
          autoComplete="new-password"
          value={password}
          onChange={setPassword}
        />
        <FormButtons busy={busy} save="Đổi mật khẩu" onCancel={onClose} />
      </Form>
    </Dialog>
  )
}
