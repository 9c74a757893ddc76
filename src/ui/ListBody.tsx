import type { ReactNode } from 'react'
import { Button } from './Button'
import { KeepHeight } from './KeepHeight'
import { EmptyState, Loading } from './states'

interface ListBodyProps {
  list: { rows: unknown[]; loading: boolean; failure: unknown; reload: () => void }
  loading: ReactNode
  failed: { title: string; text?: string; retry?: string }
  /** Takes the place of the rows when there are none. */
  empty: ReactNode
  /** The rows with their page bar. */
  children: ReactNode
}

/** A list that gives its whole place to what it has to say: it loads, it failed, it is empty. */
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
