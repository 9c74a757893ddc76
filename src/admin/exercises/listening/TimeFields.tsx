import type { ListeningSubtitle } from '@/admin/records/listening/types'
import { TextField } from '@/ui/fields'
import { timeStep } from './forms'

interface FieldValue {
  value: string
  onChange: (value: string) => void
  errors?: string[]
}

interface TimeFieldsProps {
  field: (name: 'start_time' | 'end_time') => FieldValue
  /** The line as it is stored. */
  stored?: ListeningSubtitle
}

/** From when to when a line is spoken. */
export const TimeFields = ({ field, stored }: TimeFieldsProps) => (
  <>
    <TextField
      label="Thời gian bắt đầu (giây)"
      star
      type="number"
      min={0}
      step={timeStep(stored?.start_time)}
      {...field('start_time')}
    />
    <TextField
      label="Thời gian kết thúc (giây)"
      star
      type="number"
      min={0}
      step={timeStep(stored?.end_time)}
      {...field('end_time')}
    />
  </>
)
