import { type ComponentProps, type RefObject, createContext, useEffect, useId, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useStableCallback } from './action'

/** The id of the surrounding form, for submit buttons that are outside the form in the document. */
export const FormId = createContext<string | undefined>(undefined)

interface FormProps extends Omit<ComponentProps<'form'>, 'onSubmit' | 'ref'> {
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
  return (
    <FormId value={id}>
      <form
        {...rest}
        id={id}
        ref={form}
        tabIndex={takesFocus ? -1 : undefined}
        onSubmit={(event) => {
          event.preventDefault()
          event.stopPropagation()
          void onSubmit(event.currentTarget)
        }}
      />
    </FormId>
  )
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
