import type { Refusal } from '@/admin/kit/formErrors'
import { toast } from '@/ui/toast'

/**
 * Options for `useRecordForm`: a toast points to the fields with errors, or shows `text` if the server sent no errors
 * for fields.
 */
export const createRefusalToasts = (text: string) => ({
  onRefused: (_: unknown, { errors }: Refusal) =>
    toast.error(errors ? 'Vui lòng sửa các lỗi trong biểu mẫu' : text),
  failureTitle: text,
})

/** Options for `useRecordForm`: toasts name the record and say whether it was saved. */
export const createSavingToasts = <Sent>(
  recordName: string,
  action: 'tạo' | 'thêm' | 'cập nhật',
  onSaved: (sent: Sent) => void,
) => ({
  onSaved(sent: Sent) {
    toast.success(`${recordName} đã được ${action} thành công`)
    onSaved(sent)
  },
  ...createRefusalToasts(`Không thể ${action} ${recordName.toLowerCase()}`),
})

/** Returns the text for an order field. It is empty for 0, which means that the record has no order. */
export const formatOrder = (order?: number | null) => String(order || '')
export const parseOrder = (text: string) => (text ? Math.trunc(Number(text)) : undefined)
