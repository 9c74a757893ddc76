import { type ComponentProps, type ReactNode, useId } from 'react'

export const fieldClass =
  'w-full rounded-xl border bg-white px-3 py-2.5 text-base text-slate-900 placeholder:text-slate-500 disabled:bg-slate-100'
export const fieldBorder = (wrong: boolean) => (wrong ? 'border-red-600' : 'border-field')

/** The texts that belong to a field, one a line. */
export function FieldErrors({ id, errors }: { id: string; errors?: string[] }) {
  if (!errors?.length) return null
  return (
    <ul id={id} className="mt-1 text-sm text-red-700">
      {errors.map((error) => (
        <li key={error}>{error}</li>
      ))}
    </ul>
  )
}

type TextFieldProps = Omit<ComponentProps<'input'>, 'onChange'> & {
  label: ReactNode
  errors?: string[]
  /** Marks the field without a text of its own, where another field carries it. */
  wrong?: boolean
  onChange: (value: string) => void
}

export function TextField({
  label,
  errors = [],
  wrong = errors.length > 0,
  onChange,
  className,
  ...input
}: TextFieldProps) {
  const id = useId()
  return (
    <div className={className}>
      <label htmlFor={id} className="mb-1 block text-sm font-medium text-slate-700">
        {label}
      </label>
      <input
        {...input}
        id={id}
        aria-invalid={wrong || undefined}
        aria-describedby={errors.length ? `${id}-errors` : undefined}
        onChange={(event) => onChange(event.target.value)}
        className={`${fieldClass} ${fieldBorder(wrong)}`}
      />
      <FieldErrors id={`${id}-errors`} errors={errors} />
    </div>
  )
}
