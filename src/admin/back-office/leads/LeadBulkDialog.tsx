import { useState } from 'react'
import { Modal } from '@/admin/kit/overlays'
import { FormButtons, Options } from '@/admin/kit/parts'
import { describeFailure } from '@/admin/kit/failures'
import type { PagedResponse } from '@/api/responses'
import { useAction } from '@/ui/action'
import { SelectField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { toast } from '@/ui/toast'
import type { Loaded } from '@/ui/useLoaded'
import { AdminOptions } from './AdminOptions'
import { assignAdminLeadsToAdmin, bulkUpdateAdminLeadStatus } from './service'
import { type Lead, type LeadAdmin, leadStatuses } from './types'

interface LeadBulkDialogProps {
  isOpen: boolean
  leadIds: number[]
  admins: Loaded<PagedResponse<LeadAdmin>>
  onClose: () => void
  /** Receives the fields that were changed in all selected leads. */
  onDone: (changes: Partial<Lead>) => void
  onFailure: (failure: unknown) => void
}

const noAction = { action: '', value: '' }

/** Changes all selected leads at once. If the user closes the dialog, it keeps the chosen action. */
export function LeadBulkDialog({
  isOpen,
  leadIds,
  admins,
  onClose,
  onDone,
  onFailure,
}: LeadBulkDialogProps) {
  const [{ action, value }, setChoice] = useState(noAction)
  const setValue = (chosen: string) => setChoice({ action, value: chosen })
  const [run, busy] = useAction(async () => {
    if (!leadIds.length) return toast.error('Vui lòng chọn ít nhất một lead')
    try {
      if (action === 'status') {
        await bulkUpdateAdminLeadStatus(leadIds, value)
        toast.success(`Cập nhật trạng thái cho ${leadIds.length} leads thành công`)
      } else {
        await assignAdminLeadsToAdmin(leadIds, value)
        toast.success(`Phân công ${leadIds.length} leads thành công`)
      }
    } catch (failure) {
      toast.error('Không thể thực hiện hành động', describeFailure(failure))
      return onFailure(failure)
    }
    setChoice(noAction)
    const assigned_admin = admins.data?.data.find(({ id }) => String(id) === value) ?? null
    onDone(action === 'status' ? { status: value } : { assigned_to: Number(value), assigned_admin })
  })
  return (
    <Modal
      isOpen={isOpen}
      isBusy={busy}
      title={`Hành động cho ${leadIds.length} leads`}
      onClose={onClose}
    >
      <Form onSubmit={run} className="space-y-4">
        <SelectField
          label="Chọn hành động"
          value={action}
          onChange={(chosen) => setChoice({ action: chosen, value: '' })}
        >
          <option value="">Chọn hành động</option>
          <option value="status">Cập nhật trạng thái</option>
          <option value="assign">Phân công cho Admin</option>
        </SelectField>
        {action === 'status' && (
          <SelectField label="Trạng thái mới" value={value} onChange={setValue}>
            <option value="">Chọn trạng thái</option>
            <Options of={leadStatuses} />
          </SelectField>
        )}
        {action === 'assign' && (
          <>
            <SelectField label="Admin phụ trách" value={value} onChange={setValue}>
              <option value="">Chọn admin</option>
              <AdminOptions admins={admins.data?.data} />
            </SelectField>
            <IfLoadFailed of={admins}>Không thể tải danh sách admin.</IfLoadFailed>
          </>
        )}
        <FormButtons form={{ busy }} disabled={!value} save="Thực hiện" onCancel={onClose} />
      </Form>
    </Modal>
  )
}
