import { useCallback, useLayoutEffect } from 'react'
import { type PagedAnswer, type PaginationMeta, pagingOf } from '@/api/answers'
import { useLoaded } from './newest'

interface PagedListOptions<Query, Row> {
  /** The list loads when its value changes. The page builds it, so what a filter does is a line there. */
  query: Query
  load: (query: Query) => Promise<PagedAnswer<Row>>
  /** Sets the page's own number, after its rows have moved to an earlier page. */
  goToPage: (page: number) => void
}

const beforeFirstAnswer: PaginationMeta = { current_page: 1, last_page: 1, per_page: 0, total: 0 }

/**
 * One page of a list. The paging handed back is that of the rows on show. Rows stay after a failure, and
 * an answer to an older query changes nothing.
 */
export function usePagedList<Query, Row>({ query, load, goToPage }: PagedListOptions<Query, Row>) {
  const { data, setData, loading, failure, reload } = useLoaded(query, load)
  const rows = data?.data ?? []
  const {
    current_page: currentPage,
    last_page: lastPage,
    per_page: perPage,
    total,
  } = data ? pagingOf(data) : beforeFirstAnswer

  // The last row of the last page was deleted, or a search left fewer pages. A layout effect, or the list
  // would show for a moment that it has no rows.
  const isBeyondTheEnd = rows.length === 0 && currentPage > lastPage
  useLayoutEffect(() => {
    if (isBeyondTheEnd) goToPage(Math.max(1, lastPage))
    // oxlint-disable-next-line react/exhaustive-deps -- once for each answer
  }, [data])

  const setRows = useCallback(
    (change: (rows: Row[]) => Row[]) =>
      setData((answer) => answer && { ...answer, data: change(answer.data) }),
    [setData],
  )

  return {
    rows,
    setRows,
    loading,
    failure,
    reload,
    currentPage,
    lastPage,
    perPage,
    total,
    /** False until the first answer. */
    hasLoaded: data !== undefined,
  }
}
