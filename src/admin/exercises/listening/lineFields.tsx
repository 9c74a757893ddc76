import type { ListeningSubtitle } from '@/admin/records/listening/types'
import { TextField } from '@/ui/fields'
import { parseOrder, formatOrder } from '../forms'

/** Returns the initial values of the fields that both subtitle forms have. */
export const getSubtitleValues = (subtitle?: ListeningSubtitle) => ({
  text_en: subtitle?.text_en ?? '',
  ipa: subtitle?.ipa ?? '',
  start_time: String(subtitle?.start_time ?? ''),
  end_time: String(subtitle?.end_time ?? ''),
  order: formatOrder(subtitle?.order),
  speaker: subtitle?.speaker ?? '',
})

type SubtitleValues = ReturnType<typeof getSubtitleValues>

export const validateTimes = ({ start_time, end_time }: SubtitleValues) => ({
  start_time: !start_time && 'Thời gian bắt đầu là bắt buộc',
  end_time: end_time
    ? start_time &&
      Number(end_time) <= Number(start_time) &&
      'Thời gian kết thúc phải lớn hơn thời gian bắt đầu'
    : 'Thời gian kết thúc là bắt buộc',
})

export const parseSubtitleNumbers = ({ start_time, end_time, order }: SubtitleValues) => ({
  start_time: Number(start_time),
  end_time: Number(end_time),
  order: parseOrder(order),
})

/**
 * Returns the `step` of a time field. Imported times can have milliseconds, which the browser would reject if the step
 * were 0.1.
 */
const getStepAllowing = (storedTime?: number | null) =>
  /\.\d\d/.test(String(Number(storedTime))) ? 'any' : 0.1

interface SubtitleFieldsProps {
  field: (name: 'start_time' | 'end_time' | 'order' | 'speaker') => {
    value: string
    onChange: (value: string) => void
    errors?: string[]
  }
  storedSubtitle: ListeningSubtitle | undefined
}

/** Fields for a subtitle's start and end time, order and speaker. */
export const SubtitleFields = ({ field, storedSubtitle }: SubtitleFieldsProps) => {
  const timeFieldProps = { hasRequiredMark: true, type: 'number', min: 0 }
  return (
    <>
      <TextField
        label="Thời gian bắt đầu (giây)"
        step={getStepAllowing(storedSubtitle?.start_time)}
        {...timeFieldProps}
        {...field('start_time')}
      />
      <TextField
        label="Thời gian kết thúc (giây)"
        step={getStepAllowing(storedSubtitle?.end_time)}
        {...timeFieldProps}
        {...field('end_time')}
      />
      <TextField label="Thứ tự" type="number" min={0} {...field('order')} />
      <TextField label="Người nói" {...field('speaker')} />
    </>
  )
}
