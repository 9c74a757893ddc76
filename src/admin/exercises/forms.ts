import type { Refusal } from '@/admin/kit/refusals'
import { toast } from '@/ui/toast'

/**
 * Returns an `onRefused` function for a form. Its toast points to the fields with errors, or shows `text` if the server
 * sent no errors for fields.
 */
export const createRefusalToast =
  (text: string) =>
  ({ errors, reasonAfterLeaving }: Refusal) =>
    toast.error(errors ? 'Vui lòng sửa các lỗi trong biểu mẫu' : text, reasonAfterLeaving)

/** Returns the `onSaved` and `onRefused` of a form, which show a toast that names the record. */
export const createSavingHandlers = <Sent>(
  recordName: string,
  action: 'tạo' | 'thêm' | 'cập nhật',
  onSaved: (sent: Sent) => void,
) => ({
  onSaved(sent: Sent) {
    toast.success(`${recordName} đã được ${action} thành công`)
    onSaved(sent)
  },
  onRefused: createRefusalToast(`Không thể ${action} ${recordName.toLowerCase()}`),
})

/** Returns the text for an order field. It is empty for 0, which means that the record has no order. */
export const formatOrder = (order?: number | null) => String(order || '')
export const parseOrder = (text: string) => (text ? Math.trunc(Number(text)) : undefined)
