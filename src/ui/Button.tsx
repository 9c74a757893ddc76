import type { LucideIcon } from 'lucide-react'
import { type ComponentProps, useState } from 'react'
import { Link } from 'react-router'

const looks = {
  primary: 'bg-brand text-ink shadow-[inset_0_-3px_#0000001a] hover:bg-brand-deep',
  secondary: 'border border-line bg-white text-slate-800 hover:bg-slate-100',
  quiet: 'text-link hover:bg-slate-100',
  success: 'bg-green-700 text-white hover:bg-green-800',
  danger: 'bg-red-700 text-white hover:bg-red-800',
  warning: 'bg-yellow-400 text-ink hover:bg-yellow-500',
  info: 'bg-blue-700 text-white hover:bg-blue-800',
}

export type ButtonLook = keyof typeof looks

const disabledClass =
  'disabled:cursor-not-allowed disabled:opacity-55 aria-disabled:cursor-not-allowed aria-disabled:opacity-55'
const baseClass = `inline-flex min-h-11 select-none items-center justify-center gap-2 rounded-xl px-4 py-2 text-center font-semibold transition-colors active:translate-y-px dense:min-h-9 dense:px-3 dense:py-1.5 dense:text-sm forced-colors:border ${disabledClass}`

/** Returns the classes of a button, for links that look like one. */
export const buttonClass = (look: ButtonLook = 'primary', extraClasses = '') =>
  `${baseClass} ${looks[look]} ${extraClasses}`

/**
 * Disables a button without removing the focus from it. A focused button with the `disabled`
 * attribute would lose the focus, and the keyboard would start again at the top of the page.
 */
export function useKeepFocusWhenDisabled({
  disabled = false,
  onClick,
  onFocus,
  onBlur,
  ...button
}: ComponentProps<'button'>): ComponentProps<'button'> {
  const [hasFocus, setFocus] = useState(false)
  const isDisabledWithFocus = disabled && hasFocus
  return {
    ...button,
    disabled: disabled && !hasFocus,
    'aria-disabled': isDisabledWithFocus || button['aria-disabled'],
    // Cancelling the click also keeps a submit button from submitting its form.
    onClick: isDisabledWithFocus ? (event) => event.preventDefault() : onClick,
    onFocus(event) {
      setFocus(true)
      onFocus?.(event)
    },
    onBlur(event) {
      setFocus(false)
      onBlur?.(event)
    },
  }
}

/** Unlike the HTML element, this button doesn't submit the surrounding form by default. */
export function Button({
  look,
  className,
  type = 'button',
  ...rest
}: ComponentProps<'button'> & { look?: ButtonLook }) {
  // oxlint-disable-next-line react/button-has-type
  return (
    <button
      {...useKeepFocusWhenDisabled(rest)}
      type={type}
      className={buttonClass(look, className)}
    />
  )
}

interface IconProps {
  icon: LucideIcon
  /** The button's name for screen readers. */
  label: string
  iconClass?: string
}

const iconButtonClass =
  'inline-flex size-10 shrink-0 items-center justify-center rounded-full transition-colors hover:bg-slate-100 dense:size-9'

export function IconButton({
  icon: Icon,
  label,
  title = label,
  className = '',
  iconClass = 'size-5',
  ...rest
}: Omit<ComponentProps<'button'>, 'children'> & IconProps) {
  return (
    <button
      type="button"
      {...useKeepFocusWhenDisabled(rest)}
      aria-label={label}
      title={title}
      className={`${iconButtonClass} ${disabledClass} ${className}`}
    >
      <Icon aria-hidden className={iconClass} />
    </button>
  )
}

export const IconLink = ({
  icon: Icon,
  label,
  iconClass = 'size-5',
  ...rest
}: Omit<ComponentProps<typeof Link>, 'children' | 'className'> & IconProps) => (
  <Link {...rest} aria-label={label} title={label} className={iconButtonClass}>
    <Icon aria-hidden className={iconClass} />
  </Link>
)
