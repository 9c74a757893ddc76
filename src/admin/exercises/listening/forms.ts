import type { Refusal } from '@/admin/kit/useRecordForm'
import { toast } from '@/ui/toast'

/** Says that a form wasn't saved: its fields tell why, or the page's own text does. */
export const refusalToast =
  (text: string) =>
  ({ isShown }: Refusal) =>
    toast.error(isShown ? 'Vui lòng sửa các lỗi trong biểu mẫu' : text)

/** A place in a list; without one the field is empty, and isn't sent. */
export const orderText = (order?: number | null) => String(order || '')
export const orderOf = (text: string) => (text ? Number(text) : undefined)

interface Times {
  start_time: string
  end_time: string
}

/** What is wrong with the times of a line. */
export const timeRules = ({ start_time, end_time }: Times) => ({
  start_time: !start_time && 'Thời gian bắt đầu là bắt buộc',
  end_time: end_time
    ? start_time &&
      Number(end_time) <= Number(start_time) &&
      'Thời gian kết thúc phải lớn hơn thời gian bắt đầu'
    : 'Thời gian kết thúc là bắt buộc',
})

/** Imported times carry milliseconds: then any decimal is taken, or the line's text couldn't be mended. */
export const timeStep = (stored?: number | null) =>
  stored == null || Number(stored.toFixed(1)) === stored ? 0.1 : 'any'
