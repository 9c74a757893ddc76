import type { ReactNode } from 'react'
import { Button } from './Button'
import { KeepHeight } from './KeepHeight'
import { EmptyState, Loading } from './states'

interface ListBodyProps {
  list: { rows: unknown[]; loading: boolean; failure: unknown; reload: () => void }
  loading: ReactNode
  failed: { title: string; text?: string; retry?: string }
  /** Shown if the list has no rows. */
  empty: ReactNode
  /** The rows and the page bar. */
  children: ReactNode
}

/** Shows the rows of a list, or a loading, error or empty state in their place. */
export const ListBody = ({ list, loading, failed, empty, children }: ListBodyProps) => (
  <KeepHeight while={list.loading}>
    {list.loading ? (
      <Loading label={loading} />
    ) : list.failure ? (
      <EmptyState title={failed.title}>
        {failed.text && <p>{failed.text}</p>}
        <Button onClick={list.reload}>{failed.retry ?? 'Thử lại'}</Button>
      </EmptyState>
    ) : list.rows.length > 0 ? (
      children
    ) : (
      empty
    )}
  </KeepHeight>
)
