import type { ReactNode } from 'react'
import { Notice } from './Notice'
import type { Loaded } from './useLoaded'

interface LoadFailureProps {
  /** Says what couldn't be loaded. */
  children: ReactNode
  retry: () => void
  retryLabel?: string
}

/** Says that data couldn't be loaded, and offers to try again. */
export const LoadFailure = ({ children, retry, retryLabel = 'Thử lại' }: LoadFailureProps) => (
  <Notice kind="error">
    {children}{' '}
    <button type="button" className="font-semibold whitespace-nowrap underline" onClick={retry}>
      {retryLabel}
    </button>
  </Notice>
)

interface IfLoadFailedProps {
  of: Pick<Loaded<unknown>, 'failure' | 'loading' | 'reload'>
  /** Says what couldn't be loaded. */
  children: ReactNode
}

/**
 * Shows a `LoadFailure` after a failed load of `useLoaded`. Place it beside the data, for example
 * below a select whose options are loaded.
 */
export const IfLoadFailed = ({ of: { failure, loading, reload }, children }: IfLoadFailedProps) =>
  Boolean(failure) && (
    <div aria-busy={loading} className="aria-busy:opacity-60">
      <LoadFailure retry={reload}>{children}</LoadFailure>
    </div>
  )
