import { Children, type ReactNode, use, useLayoutEffect, useRef, useState } from 'react'
import { FormState } from './Form'
import { Notice } from './Notice'
import { isInNewErrorToast } from './toast'
import type { Loaded } from './useLoaded'

/**
 * Returns a ref for a button that disappears when its request has succeeded. The field before the
 * button then receives the focus, so that Tab leads on to what has loaded. In a dialog without fields,
 * the dialog does.
 */
function useFocusPassedOn() {
  const ref = useRef<HTMLButtonElement>(null)
  useLayoutEffect(() => {
    const button = ref.current!
    return () => {
      // A mouse or finger doesn't need the focus, and a focused field would open a phone's keyboard.
      if (document.activeElement !== button || !button.matches(':focus-visible')) return
      const dialog = button.closest<HTMLElement>('[role$=dialog]')
      const page = dialog ?? button.closest('main') ?? document.body
      const fieldBefore = [...page.querySelectorAll<HTMLElement>('input, select, textarea')]
        .filter((field) => field.compareDocumentPosition(button) & Node.DOCUMENT_POSITION_FOLLOWING)
        .at(-1)
      // Wait until the page has changed: the field may still be disabled, and a list may focus one of its rows.
      queueMicrotask(() => {
        if (document.activeElement === document.body) (fieldBefore ?? dialog)?.focus()
      })
    }
  }, [])
  return ref
}

/**
 * Announces a failure, unless a toast has just done so. Screen readers would announce the text again when
 * the surrounding form is unlocked, so the text loses its role as soon as the form is locked.
 */
function FailureText({ children }: { children: ReactNode }) {
  const isFormLocked = use(FormState)?.isLocked
  const [isSilent, setSilent] = useState(() => isInNewErrorToast(Children.toArray(children)[0]))
  if (isFormLocked && !isSilent) setSilent(true)
  return <span role={isSilent ? undefined : 'alert'}>{children}</span>
}

interface TextProps {
  /** Says what couldn't be loaded. */
  children: ReactNode
  retryLabel: string
}

interface LoadFailureProps extends TextProps {
  retry: () => void
  /**
   * Whether the data is being loaded again. Keep the notice on the page meanwhile, because its button has
   * the focus.
   */
  isRetrying?: boolean
}

/** Says that data couldn't be loaded, and offers to try again. */
export function LoadFailure({ children, retry, retryLabel, isRetrying = false }: LoadFailureProps) {
  const button = useFocusPassedOn()
  return (
    <div aria-busy={isRetrying} className="aria-busy:opacity-60">
      <Notice kind="error" isSilent>
        {isRetrying ? <span aria-hidden>…</span> : <FailureText>{children}</FailureText>}{' '}
        <button
          ref={button}
          type="button"
          className="font-semibold whitespace-nowrap underline"
          onClick={retry}
        >
          {retryLabel}
        </button>
      </Notice>
    </div>
  )
}

interface IfLoadFailedProps extends TextProps {
  of: Pick<Loaded<unknown>, 'failure' | 'loading' | 'reload'>
}

/**
 * Shows a `LoadFailure` after a failed load of `useLoaded`. Place it beside the data, for example
 * below a select whose options are loaded.
 */
export const IfLoadFailed = ({ of: { failure, loading, reload }, ...text }: IfLoadFailedProps) =>
  Boolean(failure) && <LoadFailure retry={reload} isRetrying={loading} {...text} />
