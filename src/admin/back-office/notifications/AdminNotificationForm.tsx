import { X } from 'lucide-react'
import { useState } from 'react'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { AdminUser } from '@/admin/records/user/types'
import { IconButton } from '@/ui/Button'
import { ChoiceBar } from '@/ui/ChoiceBar'
import { SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { Notice } from '@/ui/Notice'
import { RecipientPicker } from './RecipientPicker'
import {
  createAdminNotification,
  sendAdminNotificationByRole,
  sendAdminNotificationGlobal,
  sendAdminNotificationToMultiple,
} from './service'
import type { TargetKind } from './types'

const kinds: { value: TargetKind; label: string }[] = [
  { value: 'individual', label: 'Cá nhân' },
  { value: 'multiple', label: 'Nhiều người' },
  { value: 'role', label: 'Theo vai trò' },
  { value: 'global', label: 'Toàn cục' },
]

interface AdminNotificationFormProps {
  onSubmit: () => void
  onCancel: () => void
}

export function AdminNotificationForm({ onSubmit, onCancel }: AdminNotificationFormProps) {
  const [isFailureClosed, setFailureClosed] = useState(false)
  const form = useRecordForm({
    initial: {
      title: '',
      content: '',
      kind: 'individual' as TargetKind,
      recipient_id: [] as AdminUser[],
      recipient_ids: [] as AdminUser[],
      role: 'user',
    },
    validate: ({ title, content, kind, recipient_id, recipient_ids }) => ({
      title: !title.trim() && 'Tiêu đề không được để trống',
      content: !content.trim() && 'Nội dung không được để trống',
      recipient_id: kind === 'individual' && !recipient_id.length && 'Vui lòng chọn người nhận',
      recipient_ids:
        kind === 'multiple' && !recipient_ids.length && 'Vui lòng chọn ít nhất một người nhận',
    }),
    save({ title, content, kind, recipient_id, recipient_ids, role }) {
      setFailureClosed(false)
      const text = { title, content }
      const send: Record<TargetKind, () => Promise<unknown>> = {
        individual: () =>
          createAdminNotification({ ...text, recipient_id: recipient_id[0]!.id, is_global: false }),
        multiple: () =>
          sendAdminNotificationToMultiple({
            ...text,
            recipient_ids: recipient_ids.map(({ id }) => id),
          }),
        role: () => sendAdminNotificationByRole({ ...text, role }),
        global: () => sendAdminNotificationGlobal(text),
      }
      return send[kind]()
    },
    onSaved: onSubmit,
    onRefused: (_, { hasVisibleErrors }) =>
      hasVisibleErrors ? undefined : 'Có lỗi xảy ra khi gửi thông báo. Vui lòng thử lại sau.',
  })
  const { kind } = form.values
  const recipientField = kind === 'multiple' ? 'recipient_ids' : 'recipient_id'

  return (
    // Turn off the browser's validation: it would hide the messages of this form.
    <Form noValidate onSubmit={form.submit} className="space-y-4">
      {!isFailureClosed && <SendFailure form={form} onClose={() => setFailureClosed(true)} />}
      <ChoiceBar
        label="Loại thông báo"
        choices={kinds}
        value={kind}
        onChange={(next) => {
          form.set('kind', next)
          // Removes the error about missing recipients, which the other kinds don't show.
          form.set(recipientField, form.values[recipientField])
        }}
      />
      {(kind === 'individual' || kind === 'multiple') && (
        <RecipientPicker
          label={kind === 'multiple' ? 'Chọn nhiều người nhận' : 'Chọn người nhận'}
          isMultiple={kind === 'multiple'}
          chosen={form.values[recipientField]}
          onChange={(chosen) => form.set(recipientField, chosen)}
          errors={form.errorsOf(recipientField)}
        />
      )}
      {kind === 'role' && (
        <SelectField label="Chọn vai trò" {...form.field('role')}>
          <option value="user">Học viên</option>
          <option value="admin">Quản trị viên</option>
        </SelectField>
      )}
      {kind === 'global' && (
        <p className="rounded-xl bg-yellow-50 p-4 text-sm text-yellow-950">
          <b>Lưu ý:</b> Thông báo toàn cục sẽ được gửi đến tất cả người dùng trong hệ thống.
        </p>
      )}
      <TextField
        label="Tiêu đề thông báo"
        placeholder="Nhập tiêu đề thông báo"
        {...form.field('title')}
      />
      <TextArea
        label="Nội dung thông báo"
        rows={5}
        placeholder="Nhập nội dung thông báo"
        {...form.field('content')}
      />
      <FormButtons
        form={{ busy: form.busy }}
        save="Gửi thông báo"
        saving="Đang gửi..."
        onCancel={onCancel}
      />
    </Form>
  )
}

/** The form is higher than most windows, and its buttons are at the end. */
const scrollIntoView = (failure: HTMLElement | null) => {
  failure?.scrollIntoView({ block: 'nearest' })
}

interface SendFailureProps {
  form: { getErrorText: () => string | undefined; lostResponse: unknown }
  onClose: () => void
}

/** Says why the notification wasn't sent, except for errors that are visible beside their fields. */
function SendFailure({ form: { getErrorText, lostResponse }, onClose }: SendFailureProps) {
  const errorText = getErrorText()
  if (!errorText && !lostResponse) return null
  return (
    <div ref={scrollIntoView}>
      <Notice kind="error">
        <div className="flex items-start justify-between gap-2">
          <div>
            {errorText}
            {Boolean(lostResponse) && (
              <p>Có thể thông báo đã được gửi. Hãy xem danh sách trước khi gửi lại.</p>
            )}
          </div>
          <IconButton icon={X} label="Đóng thông báo lỗi" onClick={onClose} />
        </div>
      </Notice>
    </div>
  )
}
