interface ChoiceBarProps<Value> {
  /** The group's name for screen readers. */
  label: string
  choices: { value: Value; label: string }[]
  value: Value
  onChange: (value: Value) => void
  /** Keeps many choices in a single row that scrolls sideways. */
  isOneRow?: boolean
}

/** A row of buttons of which one is selected, such as the period of a ranking. */
export const ChoiceBar = <Value extends string>({
  label,
  choices,
  value: chosen,
  onChange,
  isOneRow = false,
}: ChoiceBarProps<Value>) => (
  <div
    role="group"
    aria-label={label}
    className={`flex gap-2 ${isOneRow ? '-mx-4 overflow-x-auto px-4 py-1' : 'flex-wrap'}`}
  >
    {choices.map((choice) => (
      <button
        key={choice.value}
        type="button"
        aria-pressed={choice.value === chosen}
        onClick={() => onChange(choice.value)}
        className="min-h-10 shrink-0 rounded-full border border-line bg-white px-4 text-sm font-medium hover:bg-slate-100 aria-pressed:border-brand-strong aria-pressed:bg-brand aria-pressed:text-ink"
      >
        {choice.label}
      </button>
    ))}
  </div>
)
