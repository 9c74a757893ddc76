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
 * A whole number within its bounds. The field shows what is typed until it is left: held at every key,
 * "12" could never be typed where 5 is the least.
 */
export function BoundedNumberField({
  value,
  min,
  max,
  onChange,
  ...field
}: BoundedNumberFieldProps) {
  const [typed, setTyped] = useState<string | null>(null)
  return (
    <TextField
      {...field}
      type="number"
      inputMode="numeric"
      min={min}
      max={max}
      value={typed ?? value}
      onBlur={() => setTyped(null)}
      onChange={(text) => {
        setTyped(text)
        onChange(Math.min(max, Math.max(min, Number.parseInt(text, 10) || min)))
      }}
    />
  )
}
