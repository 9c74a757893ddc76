import { useState } from 'react'
import { type EditedRows, type Opening, rowsChanged } from '@/admin/kit/actions'
import { ConfirmDialog, Modal } from '@/admin/kit/overlays'
import { FormButtons } from '@/admin/kit/parts'
import { refusalText } from '@/admin/kit/useRecordForm'
import { useAction } from '@/ui/action'
import { TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast, toastFailure } from '@/ui/toast'
import { type Subscription, cancelAdminSubscription, extendAdminSubscription } from './service'

interface DialogProps {
  opening: Opening<Subscription> | null
  rows: EditedRows<Subscription>
}

// What is typed in either dialog waits for its next opening, whichever row that is for.

export function CancelDialog({ opening, rows }: DialogProps) {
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
      action={({ id }) =>
        cancelAdminSubscription(id, reason).catch(toastFailure('Không thể hủy đăng ký'))
      }
      onDone={({ id }) => {
        setReason('')
        toast.success('Hủy đăng ký thành công')
        rowsChanged(rows, [id], { status: 'cancelled' })
      }}
    />
  )
}

const usual = { days: 30, reason: '' }

export function ExtensionDialog({ opening, rows }: DialogProps) {
  const [extension, setExtension] = useState(usual)
  const [extend, busy] = useAction(async () => {
    if (!opening) return
    try {
      await extendAdminSubscription(opening.record.id, extension)
    } catch (failure) {
      toast.error('Không thể gia hạn đăng ký', refusalText(failure, ''))
      return
    }
    opening.close()
    setExtension(usual)
    toast.success('Gia hạn đăng ký thành công')
    // The server counts the new end.
    rows.reload()
  })
  return (
    <Modal isOpen={opening !== null} title="Gia hạn đăng ký" onClose={opening?.close}>
      <Form noValidate onSubmit={extend} className="space-y-4">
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
        <FormButtons onCancel={opening?.close} save="Gia hạn" busy={busy} />
      </Form>
    </Modal>
  )
}
