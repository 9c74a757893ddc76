import { Search } from 'lucide-react'
import {
  type ClipboardEvent,
  type ComponentProps,
  type ReactNode,
  type WheelEvent,
  useId,
} from 'react'
import { closeKeyboardOnEnter } from './keys'

const controlClass = (isInvalid: boolean) =>
  `min-h-12 w-full rounded-xl border bg-white px-3 py-2.5 text-base text-slate-900 disabled:bg-slate-100 dense:min-h-9 dense:py-1.5 dense:text-sm ${
    isInvalid ? 'scroll-mb-8 border-red-600' : 'border-field'
  }`

/**
 * Classes of an invisible input that covers a whole tile, so that the focus outline surrounds the
 * tile.
 */
export const tileInputClass =
  'pointer-events-none absolute inset-0 appearance-none rounded-[inherit]'

interface FieldProps {
  label: ReactNode
  /**
   * Shows an asterisk after the label. The browser checks the field only if `required` is set, too.
   */
  hasRequiredMark?: boolean
  /** Error messages, shown as a list below the field. */
  errors?: string[]
  /** Marks the field as invalid. Set this without `errors` if another field shows the message. */
  isInvalid?: boolean
  /** With `[&>label]:sr-only`, only screen readers see the label. */
  className?: string
}

interface ControlProps {
  id: string
  className: string
  'aria-invalid': true | undefined
  'aria-describedby': string | undefined
}

/** A control with its label and error messages. */
export function Field({
  id: givenId,
  label,
  hasRequiredMark,
  errors = [],
  isInvalid = errors.length > 0,
  className,
  children,
}: FieldProps & { id?: string; children: (control: ControlProps) => ReactNode }) {
  const ownId = useId()
  const id = givenId ?? ownId
  return (
    <div className={className}>
      <label htmlFor={id} className="mb-1 block text-sm font-medium text-slate-700">
        {label}
        {hasRequiredMark && <span className="text-red-700"> *</span>}
      </label>
      {children({
        id,
        className: controlClass(isInvalid),
        'aria-invalid': isInvalid || undefined,
        'aria-describedby': errors.length ? `${id}-errors` : undefined,
      })}
      {errors.length > 0 && (
        <ul id={`${id}-errors`} className="mt-1 text-sm text-red-700">
          {errors.map((error) => (
            <li key={error}>{error}</li>
          ))}
        </ul>
      )}
    </div>
  )
}

/**
 * The props of the HTML element, except that `onChange` receives the value instead of the event.
 */
type Control<Tag extends 'input' | 'textarea' | 'select'> = FieldProps &
  Omit<ComponentProps<Tag>, 'onChange' | 'className'> & { onChange: (value: string) => void }

/** Removes the focus, because the mouse wheel would change a focused number field. */
function keepNumberOnWheel({ currentTarget: input }: WheelEvent<HTMLInputElement>) {
  if (input.type === 'number') input.blur()
}

/**
 * Returns the `size` at which a placeholder fits into its field. Browsers reserve more width for
 * each character than most letters need.
 */
const getSizeForPlaceholder = (placeholder: string) => Math.ceil(placeholder.length * 0.75)

export function TextField({
  label,
  hasRequiredMark,
  errors,
  isInvalid,
  className,
  onChange,
  ...input
}: Control<'input'>) {
  const isSearch = input.type === 'search'
  return (
    <Field
      {...{ label, hasRequiredMark, errors, isInvalid }}
      className={className ?? (isSearch ? 'grow xl:shrink-0' : '')}
    >
      {(control) => (
        <div className="relative">
          {isSearch && (
            <Search
              aria-hidden
              className="pointer-events-none absolute top-3.5 left-3 size-5 text-slate-500 dense:top-2"
            />
          )}
          <input
            onWheel={keepNumberOnWheel}
            onKeyUp={isSearch ? closeKeyboardOnEnter : undefined}
            // iPads would replace the apostrophe in "don't" with one that the server doesn't find.
            spellCheck={isSearch ? false : undefined}
            size={
              isSearch && input.placeholder ? getSizeForPlaceholder(input.placeholder) : undefined
            }
            {...input}
            {...control}
            className={`${control.className} ${isSearch ? 'pl-10!' : ''}`}
            onChange={(event) => onChange(event.target.value)}
          />
        </div>
      )}
    </Field>
  )
}

/**
 * Removes the line break with which spreadsheets end a copied cell. In a field with one line, it would scroll the text
 * out of sight. The browser's own command inserts the text, so that the user can undo it.
 */
function pasteWithoutLastLineBreak(event: ClipboardEvent<HTMLTextAreaElement>) {
  const text = event.clipboardData.getData('text/plain')
  if (!text.endsWith('\n')) return
  event.preventDefault()
  // Without this line, Chromium would undo the pasted text together with everything typed before.
  const field = event.currentTarget
  field.setSelectionRange(field.selectionStart, field.selectionEnd)
  document.execCommand('insertText', false, text.replace(/\r?\n$/, ''))
}

/** With `rows={1}`, the field grows with its text. */
export function TextArea({
  label,
  hasRequiredMark,
  errors,
  isInvalid,
  className,
  onChange,
  rows = 3,
  ...input
}: Control<'textarea'>) {
  return (
    <Field {...{ label, hasRequiredMark, errors, isInvalid, className }}>
      {(control) => (
        <textarea
          onPaste={rows === 1 ? pasteWithoutLastLineBreak : undefined}
          {...input}
          {...control}
          className={`${control.className} ${rows === 1 ? 'field-sizing-content' : ''}`}
          rows={rows}
          onChange={(event) => onChange(event.target.value)}
        />
      )}
    </Field>
  )
}

/** Pass the options as children. */
export function SelectField({
  label,
  hasRequiredMark,
  errors,
  isInvalid,
  className,
  onChange,
  ...select
}: Control<'select'>) {
  return (
    <Field {...{ label, hasRequiredMark, errors, isInvalid, className }}>
      {(control) => (
        <select {...select} {...control} onChange={(event) => onChange(event.target.value)} />
      )}
    </Field>
  )
}

export function CheckboxField({
  label,
  onChange,
  className = '',
  ...input
}: Omit<ComponentProps<'input'>, 'onChange'> & {
  label: ReactNode
  onChange: (checked: boolean) => void
}) {
  return (
    <label className={`flex min-h-8 items-center gap-2 ${className}`}>
      <input
        {...input}
        type="checkbox"
        onChange={(event) => onChange(event.target.checked)}
        className="size-5 shrink-0 accent-brand-strong"
      />
      {label}
    </label>
  )
}

interface RadioGroupProps<Value extends string> {
  label: ReactNode
  value: Value
  /** Options with a description appear as cards. */
  options: readonly { value: Value; label: ReactNode; description?: ReactNode }[]
  onChange: (value: Value) => void
  disabled?: boolean
}

export function RadioGroup<Value extends string>({
  label,
  value,
  options,
  onChange,
  disabled,
}: RadioGroupProps<Value>) {
  const name = useId()
  const cardClass = (isChosen: boolean) =>
    `w-full cursor-pointer rounded-xl border p-3 ${isChosen ? 'border-brand-strong bg-orange-50' : 'border-line hover:bg-slate-100'}`
  return (
    <fieldset disabled={disabled} className="flex flex-wrap gap-x-5 gap-y-2">
      <legend className="mb-1 text-sm font-medium text-slate-700">{label}</legend>
      {options.map((option) => (
        <label
          key={option.value}
          className={`grid min-h-8 grid-cols-[auto_1fr] items-center gap-x-3 ${option.description ? cardClass(option.value === value) : ''}`}
        >
          <input
            type="radio"
            name={name}
            checked={option.value === value}
            onChange={() => onChange(option.value)}
            className={`size-5 accent-brand-strong ${option.description ? 'row-span-2' : ''}`}
          />
          <span className={option.description ? 'font-semibold' : ''}>{option.label}</span>
          {option.description && (
            <span className="text-sm text-slate-600">{option.description}</span>
          )}
        </label>
      ))}
    </fieldset>
  )
}
