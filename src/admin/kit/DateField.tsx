import type { ComponentProps } from 'react'
import { TextField } from '@/ui/fields'

type DateFieldProps = Omit<ComponentProps<typeof TextField>, 'type'> & {
  /** With the time of day. */
  hasTime?: boolean
}

/** A date whose year ends with its fourth digit. */
export const DateField = ({ hasTime, ...rest }: DateFieldProps) => (
  <TextField
    max={hasTime ? '9999-12-31T23:59' : '9999-12-31'}
    {...rest}
    type={hasTime ? 'datetime-local' : 'date'}
  />
)
