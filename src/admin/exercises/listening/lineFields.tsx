import type { ListeningSubtitle } from '@/admin/records/listening/types'
import { TextField } from '@/ui/fields'
import { parseOrder, formatOrder } from '../forms'

/** Returns the initial values of the fields that both subtitle forms have. */
export const getSubtitleValues = (line?: ListeningSubtitle) => ({
  text_en: line?.text_en ?? '',
  ipa: line?.ipa ?? '',
  start_time: String(line?.start_time ?? ''),
  end_time: String(line?.end_time ?? ''),
  order: formatOrder(line?.order),
  speaker: line?.speaker ?? '',
})

type LineValues = ReturnType<typeof getSubtitleValues>

/** Validates the start and end time. */
export const validateTimes = ({ start_time, end_time }: LineValues) => ({
  start_time: !start_time && 'Thời gian bắt đầu là bắt buộc',
  end_time: end_time
    ? start_time &&
      Number(end_time) <= Number(start_time) &&
      'Thời gian kết thúc phải lớn hơn thời gian bắt đầu'
    : 'Thời gian kết thúc là bắt buộc',
})

/** Converts the number fields for the request. */
export const parseSubtitleNumbers = ({ start_time, end_time, order }: LineValues) => ({
  start_time: Number(start_time),
  end_time: Number(end_time),
  order: parseOrder(order),
})

/** Accepts any decimal for imported times with milliseconds: a step of 0.1 would make the whole form invalid. */
const getTimeStep = (stored?: number | null) =>
  /\.\d\d/.test(String(Number(stored))) ? 'any' : 0.1

interface LineFieldsProps {
  field: (name: 'start_time' | 'end_time' | 'order' | 'speaker') => {
    value: string
    onChange: (value: string) => void
    errors?: string[]
  }
  storedLine?: ListeningSubtitle
}

/** Fields for a subtitle's start and end time, order and speaker. */
export const LineFields = ({ field, storedLine }: LineFieldsProps) => {
  const timeFieldProps = { hasRequiredMark: true, type: 'number', min: 0 }
  return (
    <>
      <TextField
        label="Thời gian bắt đầu (giây)"
        step={getTimeStep(storedLine?.start_time)}
        {...timeFieldProps}
        {...field('start_time')}
      />
      <TextField
        label="Thời gian kết thúc (giây)"
        step={getTimeStep(storedLine?.end_time)}
        {...timeFieldProps}
        {...field('end_time')}
      />
      <TextField label="Thứ tự" type="number" min={0} {...field('order')} />
      <TextField label="Người nói" {...field('speaker')} />
    </>
  )
}
