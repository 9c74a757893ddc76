import { useState } from 'react'
import type { EditableList } from '@/admin/kit/editableList'
import { refreshAfterFailure, applyRowChange } from '@/admin/kit/listChanges'
import type { Opening } from '@/admin/kit/opening'
import { ConfirmDialog, Modal } from '@/admin/kit/overlays'
import { FormButtons } from '@/admin/kit/parts'
import { describeFailure } from '@/admin/kit/failures'
import { mayHaveSucceeded } from '@/api/request'
import { useAction } from '@/ui/action'
import { TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { type Subscription, cancelAdminSubscription, extendAdminSubscription } from './service'

interface DialogProps {
  opening: Opening<Subscription> | null
  list: EditableList<Subscription>
}

// Both dialogs keep the typed values when they close, and show them again for the next subscription.

export function CancelDialog({ opening, list }: DialogProps) {
  const [reason, setReason] = useState('')
  return (
    <ConfirmDialog
      opening={opening}
      title="Hủy đăng ký"
      message={({ user }) => (
        <div className="space-y-3">
          <p>{`Bạn có chắc chắn muốn hủy đăng ký của người dùng "${user?.name ?? 'N/A'}"?`}</p>
          <TextArea
            label="Lý do hủy đăng ký"
            placeholder="Lý do hủy đăng ký (tùy chọn)..."
            value={reason}
            onChange={setReason}
          />
        </div>
      )}
      reloadAfterFailure={list.refreshSilently}
      action={({ id }) => cancelAdminSubscription(id, reason)}
      errorText="Không thể hủy đăng ký"
      onDone={({ id }) => {
        setReason('')
        toast.success('Hủy đăng ký thành công')
        applyRowChange(list, [id], { status: 'cancelled' })
      }}
    />
  )
}

// For an invalid date, `toJSON` returns null, but `toISOString` would throw an error.
const addDays = (days: number, time: string) =>
  new Date(Date.parse(time) + days * 86_400_000).toJSON()

/** Shows the new end dates before the list reloads, so that nobody extends a subscription twice. */
export function showNewEndDates(
  { setRows, reload }: EditableList<Subscription>,
  ids: number[],
  days: number,
) {
  setRows((rows) =>
    rows.map((row) =>
      row.ends_at && ids.includes(row.id) ? { ...row, ends_at: addDays(days, row.ends_at) } : row,
    ),
  )
  reload()
}

/** After a lost response, asks to check the end date first: a retry could extend the subscription twice. */
export const describeSubscriptionExtensionFailure = (failure: unknown) =>
  mayHaveSucceeded(failure)
    ? 'Không nhận được phản hồi. Có thể gói đã được gia hạn. Hãy xem ngày kết thúc trước khi thử lại.'
    : describeFailure(failure)

const defaultExtension = { days: 30, reason: '' }

export function ExtensionDialog({ opening, list }: DialogProps) {
  const user = opening?.record.user
  const [extension, setExtension] = useState(defaultExtension)
  const [extend, busy] = useAction(async () => {
    if (!opening) return
    try {
      // 0 days are sent as well, on purpose.
      await extendAdminSubscription(opening.record.id, extension)
    } catch (failure) {
      toast.error('Không thể gia hạn đăng ký', describeSubscriptionExtensionFailure(failure))
      return refreshAfterFailure(failure, list.refreshSilently)
    }
    opening.close()
    setExtension(defaultExtension)
    toast.success('Gia hạn đăng ký thành công')
    showNewEndDates(list, [opening.record.id], extension.days)
  })
  return (
    <Modal isOpen={opening !== null} isBusy={busy} title="Gia hạn đăng ký" onClose={opening?.close}>
      <Form noValidate onSubmit={extend} className="space-y-4">
        <p className="break-words">
          Người dùng: {user?.name ?? 'N/A'} ({user?.email ?? 'N/A'})
        </p>
        <TextField
          label="Số ngày gia hạn"
          type="number"
          min={1}
          value={String(extension.days)}
          onChange={(days) => setExtension({ ...extension, days: Number.parseInt(days, 10) || 0 })}
        />
        <TextArea
          label="Lý do gia hạn"
          placeholder="Lý do gia hạn..."
          value={extension.reason}
          onChange={(reason) => setExtension({ ...extension, reason })}
        />
        <FormButtons onCancel={opening?.close} save="Gia hạn" form={{ busy }} />
      </Form>
    </Modal>
  )
}
