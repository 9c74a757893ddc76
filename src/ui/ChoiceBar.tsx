interface ChoiceBarProps<Value> {
  /** What is chosen here, for a screen reader. */
  label: string
  choices: { value: Value; label: string }[]
  value: Value
  onChange: (value: Value) => void
  /** One row that scrolls sideways, for many choices. */
  isOneRow?: boolean
}

/** A row of pills of which one is chosen: a list's tabs, the period of a ranking. */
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
