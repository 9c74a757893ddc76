import { type ComponentProps, type ReactNode, useEffect, useRef } from 'react'
import { LoadFailure } from './LoadFailure'
import { Loading } from '@/ui/states'
import { type PagedList, isInputFocused, useReplacedByLoading } from '@/ui/usePagedList'
import { DataTable } from './DataTable'

interface PagedTableProps<Row extends { id: number }> extends Omit<
  ComponentProps<typeof DataTable<Row>>,
  'rows' | 'loading' | 'empty'
> {
  list: Pick<PagedList<Row>, 'rows' | 'loading' | 'failure' | 'isFromEarlierQuery' | 'reload'>
  /** Replaces the rows while others load. Without it, the old rows stay, but look disabled. */
  loading?: ReactNode
  /** Replaces the rows if there are none. */
  empty: ReactNode
  /** Says that the list couldn't be loaded. */
  loadErrorText: string
}

/**
 * A table with one page of a list. If the rows for a new filter or page can't be loaded, the table
 * keeps the previous rows and says so.
 */
export function PagedTable<Row extends { id: number }>({
  list: { rows, loading: isLoading, failure, isFromEarlierQuery, reload },
  loading,
  empty,
  loadErrorText,
  ...table
}: PagedTableProps<Row>) {
  const loadFailure = Boolean(failure) && (
    <LoadFailure retry={reload} isRetrying={isLoading}>
      {loadErrorText}
      {rows.length > 0 &&
        `${loadErrorText.endsWith('.') ? '' : '.'} Bảng bên dưới vẫn là kết quả trước đó.`}
    </LoadFailure>
  )
  const message = useRef<HTMLDivElement>(null)
  // The button for the next page is below the table, where the message could be out of sight. But don't scroll
  // while the user is typing a search.
  const hasFailed = Boolean(failure) && !isLoading
  useEffect(() => {
    if (hasFailed && !isInputFocused()) message.current?.scrollIntoView({ block: 'nearest' })
  }, [hasFailed])
  // After a search, a press is meant for a row that isn't there yet. Only the pointer is ignored, because
  // `inert` would take away the keyboard focus.
  const isWaitingForOtherRows = isFromEarlierQuery && !hasFailed
  const isReplacedByLoading = useReplacedByLoading({ rows, loading: isLoading, failure })
  return (
    <div
      aria-busy={isLoading}
      className={`space-y-3 aria-busy:[&_tbody]:opacity-60 ${isWaitingForOtherRows ? '[&_tbody]:pointer-events-none' : ''}`}
    >
      {rows.length > 0 && loadFailure && (
        <div ref={message} className="scroll-mt-20">
          {loadFailure}
        </div>
      )}
      <DataTable
        {...table}
        rows={rows}
        loading={isReplacedByLoading && !failure && loading}
        empty={loadFailure || (isLoading ? <Loading className="" /> : empty)}
      />
    </div>
  )
}
