import type { ReactNode } from 'react'

interface SliderFieldProps {
  label: ReactNode
  value: number
  min: number
  max: number
  onChange: (value: number) => void
  /** Labels below the slider, evenly spaced. */
  marks: string[]
  disabled?: boolean
}

/**
 * A slider for whole numbers. If `value` is a fraction, it stays unchanged until the user moves the
 * slider.
 */
export const SliderField = ({
  label,
  value,
  min,
  max,
  onChange,
  marks,
  disabled,
}: SliderFieldProps) => (
  <div>
    <label className="block text-center text-lg font-semibold text-slate-900">
      {label}
      <input
        type="range"
        min={min}
        max={max}
        disabled={disabled}
        value={Math.max(min, Math.trunc(value))}
        onChange={(event) => onChange(Number(event.target.value))}
        className="mt-4 block h-8 w-full cursor-pointer accent-brand-strong"
      />
    </label>
    <div aria-hidden className="mt-1 flex justify-between text-sm text-slate-600">
      {marks.map((mark) => (
        <span key={mark}>{mark}</span>
      ))}
    </div>
  </div>
)
