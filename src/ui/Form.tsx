import { type ComponentProps, type RefObject, createContext, useEffect, useId, useRef } from 'react'
import { flushSync } from 'react-dom'
import { useStableCallback } from './action'

/** Names the form around, for a button that stands outside it in the document. */
export const FormId = createContext<string | undefined>(undefined)

interface FormProps extends Omit<ComponentProps<'form'>, 'onSubmit' | 'ref'> {
  onSubmit: (form: HTMLFormElement) => unknown
  /** For a form that opens elsewhere on the page than its button stands. */
  takesFocus?: boolean
}

/**
 * A form whose submission the page handles itself. The event ends here: a form in a dialog that another
 * form opened would otherwise submit that one too, because events follow the components, not the document.
 */
export function Form({ onSubmit, takesFocus = false, ...rest }: FormProps) {
  const form = useRef<HTMLFormElement>(null)
  const ownId = useId()
  const id = rest.id ?? ownId
  useEffect(() => {
    if (!takesFocus) return
    // A field would open the keyboard of a phone.
    const isMouse = window.matchMedia('(pointer: fine)').matches
    const field = form.current!.querySelector<HTMLElement>('input, select, textarea')
    const focusTarget = isMouse && field ? field : form.current!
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

/** Lets a field whose entries are added one by one add what is still typed in it, before its form is sent. */
export function useBeforeSubmit(field: RefObject<HTMLInputElement | null>, add: () => void) {
  const addEntry = useStableCallback(add)
  useEffect(() => {
    const form = field.current?.form
    // The form's own handler reads the values right after this.
    const addNow = () => flushSync(addEntry)
    form?.addEventListener('submit', addNow, true)
    return () => form?.removeEventListener('submit', addNow, true)
  }, [field, addEntry])
}
