import type { ListeningSubtitle } from '@/admin/records/listening/types'
import { TextField } from '@/ui/fields'
import { orderOf, orderText } from '../forms'

/** What both forms of a line hold. */
export const lineValues = (line?: ListeningSubtitle) => ({
  text_en: line?.text_en ?? '',
  ipa: line?.ipa ?? '',
  start_time: String(line?.start_time ?? ''),
  end_time: String(line?.end_time ?? ''),
  order: orderText(line?.order),
  speaker: line?.speaker ?? '',
})

type LineValues = ReturnType<typeof lineValues>

/** What is wrong with the times of a line. */
export const timeRules = ({ start_time, end_time }: LineValues) => ({
  start_time: !start_time && 'Thời gian bắt đầu là bắt buộc',
  end_time: end_time
    ? start_time &&
      Number(end_time) <= Number(start_time) &&
      'Thời gian kết thúc phải lớn hơn thời gian bắt đầu'
    : 'Thời gian kết thúc là bắt buộc',
})

/** The numbers of a line as they are sent. */
export const lineNumbers = ({ start_time, end_time, order }: LineValues) => ({
  start_time: Number(start_time),
  end_time: Number(end_time),
  order: orderOf(order),
})

/** Imported times carry milliseconds: then any decimal is taken, or the line's text couldn't be mended. */
const timeStep = (stored?: number | null) => (/\.\d\d/.test(String(Number(stored))) ? 'any' : 0.1)

interface LineFieldsProps {
  field: (name: 'start_time' | 'end_time' | 'order' | 'speaker') => {
    value: string
    onChange: (value: string) => void
    errors?: string[]
  }
  /** The line as it is stored. */
  stored?: ListeningSubtitle
}

/** From when to when a line is spoken, its place, and by whom. */
export const LineFields = ({ field, stored }: LineFieldsProps) => {
  const time = { star: true, type: 'number', min: 0 }
  return (
    <>
      <TextField
        label="Thời gian bắt đầu (giây)"
        step={timeStep(stored?.start_time)}
        {...time}
        {...field('start_time')}
      />
      <TextField
        label="Thời gian kết thúc (giây)"
        step={timeStep(stored?.end_time)}
        {...time}
        {...field('end_time')}
      />
      <TextField label="Thứ tự" type="number" min={0} {...field('order')} />
      <TextField label="Người nói" {...field('speaker')} />
    </>
  )
}
