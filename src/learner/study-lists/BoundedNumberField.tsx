import { type ComponentProps, useState } from 'react'
import { TextField } from '@/ui/fields'

interface BoundedNumberFieldProps extends Omit<
  ComponentProps<typeof TextField>,
  'value' | 'onChange' | 'min' | 'max'
> {
  value: number
  min: number
  max: number
  onChange: (value: number) => void
}

/**
 * Keeps `value` between `min` and `max`, but shows the typed text until the field loses the focus. Otherwise,
 * nobody could type "12" into a field with the minimum 5: its "1" would turn into "5" at once.
 */
export function BoundedNumberField({
  value,
  min,
  max,
  onChange,
  ...field
}: BoundedNumberFieldProps) {
  const [typedText, setTypedText] = useState<string | null>(null)
  return (
    <TextField
      {...field}
      type="number"
      inputMode="numeric"
      min={min}
      max={max}
      value={typedText ?? value}
      onBlur={() => setTypedText(null)}
      onChange={(text) => {
        setTypedText(text)
        const number = Number.parseInt(text, 10) || min
        onChange(Math.min(max, Math.max(min, number)))
      }}
    />
  )
}
