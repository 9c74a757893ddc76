import { type ComponentProps, type RefObject, useEffect } from 'react'
import { flushSync } from 'react-dom'
import { useStable } from './action'

/**
 * A form whose submission the page handles itself. The event ends here: a form in a dialog that another
 * form opened would otherwise submit that one too, because events follow the components, not the document.
 */
export function Form({
  onSubmit,
  ...rest
}: Omit<ComponentProps<'form'>, 'onSubmit'> & { onSubmit: () => unknown }) {
  return (
    <form
      {...rest}
      onSubmit={(event) => {
        event.preventDefault()
        event.stopPropagation()
        void onSubmit()
      }}
    />
  )
}

/** Lets a field whose entries are added one by one add what is still typed in it, before its form is sent. */
export function useBeforeSubmit(field: RefObject<HTMLInputElement | null>, add: () => void) {
  const act = useStable(add)
  useEffect(() => {
    const form = field.current?.form
    // The form's own handler reads the values right after this.
    const addNow = () => flushSync(act)
    form?.addEventListener('submit', addNow, true)
    return () => form?.removeEventListener('submit', addNow, true)
  }, [field, act])
}
