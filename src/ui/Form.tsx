import type { ComponentProps } from 'react'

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
