import type { ComponentProps } from 'react'
import { TextField } from '@/ui/fields'

type DateFieldProps = Omit<ComponentProps<typeof TextField>, 'type'> & {
  /** Whether the field also contains a time. */
  hasTime?: boolean
}

/** A date field that limits the year to four digits. Without a maximum, browsers accept six. */
export const DateField = ({ hasTime, ...rest }: DateFieldProps) => (
  <TextField
    max={hasTime ? '9999-12-31T23:59' : '9999-12-31'}
    {...rest}
    type={hasTime ? 'datetime-local' : 'date'}
  />
)
