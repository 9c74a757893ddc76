import type { ReactNode } from 'react'

interface HoursSliderProps {
  label: ReactNode
  hours: number
  onChange: (hours: number) => void
  marks: string[]
}

/** Study hours a week, from 1 to 40. A stored fraction stays as it is until the slider moves. */
export const HoursSlider = ({ label, hours, onChange, marks }: HoursSliderProps) => (
  <div>
    <label className="block text-center text-lg font-semibold text-slate-900">
      {label}
      <input
        type="range"
        min={1}
        max={40}
        value={Math.max(1, Math.trunc(hours))}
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
