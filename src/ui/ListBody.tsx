import type { ReactNode } from 'react'
import { Button } from './Button'
import { KeepHeight } from './KeepHeight'
import { EmptyState, Loading } from './states'
import { useReplacedByLoading } from './usePagedList'

interface ListBodyProps {
  list: { rows: unknown[]; loading: boolean; failure: unknown; reload: () => void }
  loading: ReactNode
  failed: { title: string; text?: string; retry: string }
  /** The page number, if the window should scroll to the start of each new page. */
  page?: number
  /** Shown if the list has no rows. */
  empty: ReactNode
  /** The rows and the page bar. */
  children: ReactNode
}

/** Shows the rows of a list, or a loading, error or empty state in their place. */
export function ListBody({
  list,
  loading: loadingLabel,
  failed: failureTexts,
  page,
  empty: emptyState,
  children: rows,
}: ListBodyProps) {
  const isReplacedByLoading = useReplacedByLoading(list)
  return (
    <KeepHeight while={list.loading} page={page}>
      {isReplacedByLoading ? (
        <Loading label={loadingLabel} />
      ) : list.failure ? (
        <div role="alert">
          <EmptyState title={failureTexts.title}>
            {failureTexts.text && <p>{failureTexts.text}</p>}
            <Button onClick={list.reload}>{failureTexts.retry}</Button>
          </EmptyState>
        </div>
      ) : list.rows.length > 0 ? (
        rows
      ) : (
        emptyState
      )}
    </KeepHeight>
  )
}
