import type { Refusal } from '@/admin/kit/useRecordForm'
import { toast } from '@/ui/toast'

/** Says that a form wasn't saved: its fields tell why, or the page's own text does. */
export const refusalToast =
  (text: string) =>
  ({ errors, reason }: Refusal) =>
    toast.error(errors ? 'Vui lòng sửa các lỗi trong biểu mẫu' : text, reason)

/** What a form says of its record once that is saved, or couldn't be. */
export const savingToasts = <Sent>(
  record: string,
  done: 'tạo' | 'thêm' | 'cập nhật',
  onSaved: (sent: Sent) => void,
) => ({
  onSaved(sent: Sent) {
    toast.success(`${record} đã được ${done} thành công`)
    onSaved(sent)
  },
  onRefused: refusalToast(`Không thể ${done} ${record.toLowerCase()}`),
})

/** A place in a list; without one the field is empty, and isn't sent. */
export const orderText = (order?: number | null) => String(order || '')
export const orderOf = (text: string) => (text ? Math.trunc(Number(text)) : undefined)
