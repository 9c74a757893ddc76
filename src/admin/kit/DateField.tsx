import { type ComponentProps, useEffect, useRef } from 'react'
import { useStable } from '@/ui/action'
import { Button } from '@/ui/Button'
import { TextField } from '@/ui/fields'
import { halfTyped } from './useRecordForm'

type DateFieldProps = Omit<ComponentProps<typeof TextField>, 'type' | 'value' | 'ref'> & {
  value: string
  /** With the time of day. */
  hasTime?: boolean
}

/**
 * A date in a form that may be left empty. While only a part is typed, the browser gives an empty value too, which
 * would pass for none, and Firefox doesn't mark it as wrong: the form then holds `halfTyped`, and isn't saved.
 */
export function DateField({ hasTime, value, onChange, ...rest }: DateFieldProps) {
  const field = useRef<HTMLInputElement>(null)
  const isTyping = useRef(false)
  const isHalf = value === halfTyped
  // Some forms take the field away, and nobody could mend it then.
  const leave = useStable(() => isHalf && onChange(''))
  useEffect(() => () => void leave(), [leave])
  return (
    <div>
      <TextField
        // Years end with their fourth digit.
        max={hasTime ? '9999-12-31T23:59' : '9999-12-31'}
        {...rest}
        ref={field}
        type={hasTime ? 'datetime-local' : 'date'}
        value={isHalf ? '' : value}
        onKeyDown={({ key }) => {
          if (!/^(.|Backspace|Delete|ArrowUp|ArrowDown)$/.test(key)) return
          isTyping.current = true
          if (!value) onChange(halfTyped)
        }}
        onChange={(date) => {
          if (date) isTyping.current = false
          onChange(date || (isTyping.current ? halfTyped : ''))
        }}
      />
      {isHalf && rest.errors && (
        <Button
          look="quiet"
          className="-ml-4"
          onClick={() => {
            // What is half-typed goes only with a whole value.
            field.current!.value = hasTime ? '2000-01-01T00:00' : '2000-01-01'
            field.current!.value = ''
            field.current!.focus()
            isTyping.current = false
            onChange('')
          }}
        >
          Bỏ trống
        </Button>
      )}
    </div>
  )
}
