import { useRef } from 'react'
import { Button } from '@/ui/Button'
import { TextField } from '@/ui/fields'

/**
 * The value while only a part of the time is typed. The browser gives an empty one then, which would send the mails at
 * once, and Firefox doesn't mark it as wrong.
 */
export const halfTyped = 'half-typed'

interface ScheduleFieldProps {
  value: string
  onChange: (value: string) => void
  errors?: string[]
}

/** When the mails leave, or nothing. */
export function ScheduleField({ value, onChange, ...rest }: ScheduleFieldProps) {
  const field = useRef<HTMLInputElement>(null)
  const isTyping = useRef(false)
  return (
    <div>
      <TextField
        ref={field}
        label="Lên lịch gửi (tùy chọn)"
        type="datetime-local"
        {...rest}
        value={value === halfTyped ? '' : value}
        onKeyDown={({ key }) => {
          if (!/^(.|Backspace|Delete|ArrowUp|ArrowDown)$/.test(key)) return
          isTyping.current = true
          if (!value) onChange(halfTyped)
        }}
        onChange={(time) => {
          if (time) isTyping.current = false
          onChange(time || (isTyping.current ? halfTyped : ''))
        }}
      />
      <p className="mt-1 text-sm text-slate-600">Để trống để gửi ngay lập tức</p>
      {value && (
        <Button
          look="quiet"
          className="-ml-4"
          onClick={() => {
            // What is half-typed goes only with a whole time.
            field.current!.value = '2000-01-01T00:00'
            field.current!.value = ''
            field.current!.focus()
            isTyping.current = false
            onChange('')
          }}
        >
          Bỏ lịch gửi
        </Button>
      )}
    </div>
  )
}
