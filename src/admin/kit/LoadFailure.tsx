import type { ComponentProps } from 'react'
import * as Base from '@/ui/LoadFailure'

type WithoutLabel<Props> = Omit<Props, 'retryLabel'>

/** Says that data couldn't be loaded, and offers to try again. */
export const LoadFailure = (props: WithoutLabel<ComponentProps<typeof Base.LoadFailure>>) => (
  <Base.LoadFailure retryLabel="Thử lại" {...props} />
)

/**
 * Shows a `LoadFailure` after a failed load of `useLoaded`. Place it beside the data, for example
 * below a select whose options are loaded.
 */
export const IfLoadFailed = (props: WithoutLabel<ComponentProps<typeof Base.IfLoadFailed>>) => (
  <Base.IfLoadFailed retryLabel="Thử lại" {...props} />
)
