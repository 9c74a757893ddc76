import {
  type ComponentProps,
  type KeyboardEvent as ReactKeyboardEvent,
  type RefObject,
  createContext,
  use,
  useEffect,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { flushSync } from 'react-dom'
import { useAction, useStableCallback } from './action'

interface FormState {
  /** The form's id, for submit buttons that are outside the form in the document. */
  id: string
  /** Says why the form can't be submitted yet. The submit button shows this text. */
  blockReason: string | undefined
  /** Whether a request of the form is running. */
  isLocked: boolean
  setBlockReason: (reason?: string) => void
}

/** The surrounding form, for its submit button. */
export const FormState = createContext<FormState | undefined>(undefined)

/**
 * Keeps the surrounding form from being submitted while `reason` is a text, for example because its
 * fields are still being filled in automatically.
 */
export function useSubmitBlock(reason: string | false) {
  const setBlockReason = use(FormState)?.setBlockReason
  useEffect(() => {
    if (!reason) return undefined
    setBlockReason?.(reason)
    return () => setBlockReason?.(undefined)
  }, [reason, setBlockReason])
}

interface FormProps extends Omit<ComponentProps<'form'>, 'onSubmit' | 'ref'> {
  /** Sends the data. While the returned promise is pending, the fields can't be edited. */
  onSubmit: (form: HTMLFormElement) => unknown
  /** Focuses the form when it opens, for forms that open far from the button that was pressed. */
  takesFocus?: boolean
}

/**
 * A form whose data is sent by `onSubmit` instead of the browser. React events bubble through
 * portals, so a form in a dialog would also submit the form that opened the dialog. To prevent
 * this, the submit event stops at the inner form.
 */
export function Form({ onSubmit, takesFocus = false, ...rest }: FormProps) {
  const form = useRef<HTMLFormElement>(null)
  const ownId = useId()
  const id = rest.id ?? ownId
  useEffect(() => {
    if (!takesFocus) return
    // On phones, focus the form itself: focusing a field would open the keyboard.
    const wouldOpenKeyboard = !window.matchMedia('(pointer: fine)').matches
    const firstField = form.current!.querySelector<HTMLElement>('input, select, textarea')
    const focusTarget = wouldOpenKeyboard || !firstField ? form.current! : firstField
    focusTarget.focus()
    // oxlint-disable-next-line react/exhaustive-deps -- when it opens
  }, [])
  const [blockReason, setBlockReason] = useState<string>()
  const focusedControl = useRef<HTMLElement>(null)
  const [lockWhile, isLocked] = useAction(async (request: Promise<unknown>) => {
    focusedControl.current = document.activeElement as HTMLElement
    await request
  })
  const formState = useMemo(
    () => ({ id, blockReason, isLocked, setBlockReason }),
    [id, blockReason, isLocked],
  )
  // A locked form loses the focus. Keep the focus near the form meanwhile, and return it afterwards.
  useLayoutEffect(() => {
    const control = focusedControl.current
    if (isLocked) {
      if (form.current!.contains(control)) {
        control!.blur() // browsers do so only with the next frame, when the response may be here already
        form.current!.closest<HTMLElement>('[role$=dialog]')?.focus({ preventScroll: true })
      }
      document.addEventListener('keydown', ignoreTabWithoutFocus)
      const stopIgnoring = () => document.removeEventListener('keydown', ignoreTabWithoutFocus)
      const timer = setTimeout(stopIgnoring, maxTimeWithoutTab)
      return () => {
        clearTimeout(timer)
        stopIgnoring()
      }
    }
    if (!hasLeftForm(form.current!)) control?.focus({ preventScroll: true })
    focusedControl.current = null
    return undefined
  }, [isLocked])

  return (
    <FormState value={formState}>
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- handles keys of its fields */}
      <form
        {...rest}
        id={id}
        ref={form}
        tabIndex={takesFocus ? -1 : undefined}
        inert={isLocked}
        onKeyDown={ignoreEnterOnCheckbox}
        onSubmit={(event) => {
          event.preventDefault()
          event.stopPropagation()
          if (blockReason) return
          const request = onSubmit(event.currentTarget)
          if (request instanceof Promise) void lockWhile(request)
        }}
      />
    </FormState>
  )
}

/**
 * Returns whether the user has moved the focus from a locked form to another control, such as the
 * button that closes its dialog. What surrounds the form doesn't count, nor does a disabled control.
 */
export function hasLeftForm(form: HTMLFormElement) {
  const focused = document.activeElement!
  return !focused.contains(form) && !focused.matches(':disabled, [aria-disabled=true]')
}

/** In milliseconds. If a request takes longer, keyboard users can go on to the rest of the page. */
const maxTimeWithoutTab = 3000

/** Keeps Tab from leading to the controls after a locked form, unless the user has already left it. */
function ignoreTabWithoutFocus(event: KeyboardEvent) {
  if (event.key === 'Tab' && document.activeElement === document.body) event.preventDefault()
}

/**
 * Keeps Enter on a checkbox from submitting the form. Browsers submit it, but users expect Enter to
 * change the checkbox.
 */
function ignoreEnterOnCheckbox(event: ReactKeyboardEvent) {
  const isCheckbox = (event.target as Element).matches('[type=checkbox]')
  if (event.key === 'Enter' && isCheckbox) event.preventDefault()
}

/**
 * Calls `add` before the form is submitted. A field for a list of entries can then add the entry
 * that is still being typed.
 */
export function useBeforeSubmit(field: RefObject<HTMLInputElement | null>, add: () => void) {
  const addEntry = useStableCallback(add)
  useEffect(() => {
    const form = field.current?.form
    // Update the state synchronously, because the form's submit handler reads it next.
    const addNow = () => flushSync(addEntry)
    form?.addEventListener('submit', addNow, true)
    return () => form?.removeEventListener('submit', addNow, true)
  }, [field, addEntry])
}
