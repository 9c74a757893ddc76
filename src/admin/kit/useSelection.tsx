import { useEffect, useRef, useState } from 'react'
import { fieldErrors, mayHaveSucceeded, statusOf } from '@/api/request'
import { keepInPlace } from '@/ui/keepInPlace'
import { toast } from '@/ui/toast'
import type { PagedList } from '@/ui/usePagedList'
import { refreshAfterFailure } from './listChanges'
import type { Column } from './DataTable'
import { useRowsInPlace } from './useRowsInPlace'

interface SelectionOptions<Row> {
  /**
   * The visible rows. `loadedQuery` identifies their page and filters, so that a row on another page
   * doesn't count as deleted.
   */
  list: Pick<PagedList<Row>, 'rows' | 'loadedQuery' | 'loading' | 'failure'>
  /** Returns the name of a row, which screen readers read for its checkbox. */
  label: (row: Row) => string | null | undefined
  /** Whether the row's own checkbox is disabled. The checkbox in the header still selects the row. */
  isDisabled?: (row: Row) => boolean
}

/**
 * Returns the positions of the refused records in the request. The server's errors contain them in
 * field names such as "lead_ids.2".
 */
const findRefusedPositions = (failure: unknown) =>
  Object.keys(fieldErrors(failure) ?? {}).flatMap((field) => {
    const entry = /\.(\d+)(\.|$)/.exec(field)
    return entry ? [Number(entry[1])] : []
  })

/**
 * Lets users select rows for a bulk change. `chosen` contains the selected ids across all pages, in
 * the order of selection. `column` shows the checkboxes and belongs before the table's other
 * columns.
 */
export function useSelection<Row extends { id: number }>({
  list: { rows, loadedQuery, loading, failure },
  label,
  isDisabled,
}: SelectionOptions<Row>) {
  const [selectedIds, setSelectedIds] = useState<number[]>([])
  /**
   * Selected ids whose records are probably deleted. If a page shows such a record again, the
   * record counts as selected again.
   */
  const [missingIds, setMissingIds] = useState<number[]>([])
  const isShown = (id: number) => rows.some((row) => row.id === id)
  const chosen = selectedIds.filter((id) => isShown(id) || !missingIds.includes(id))
  const deselectMissing = (ids: number[], reason = 'không còn trong danh sách') => {
    if (!ids.length) return
    setMissingIds((old) => [...old, ...ids])
    toast.info(`Đã bỏ chọn ${ids.length} mục ${reason}.`)
  }

  /** The page on which each row was last visible. */
  const lastPages = useRef(new Map<number, string | undefined>())
  /**
   * Ids of selected records to check after a failed bulk change, because somebody may have deleted
   * these records. Each id is removed when its page has reloaded.
   */
  const idsToVerify = useRef<number[]>([])
  useEffect(() => {
    for (const { id } of rows) lastPages.current.set(id, loadedQuery)
    const isOnThisPage = (id: number) => lastPages.current.get(id) === loadedQuery
    const missing = idsToVerify.current.filter((id) => isOnThisPage(id) && !isShown(id))
    idsToVerify.current = idsToVerify.current.filter((id) => !isOnThisPage(id))
    setMissingIds((old) => (old.some(isShown) ? old.filter((id) => !isShown(id)) : old))
    deselectMissing(missing.filter((id) => chosen.includes(id)))
    // oxlint-disable-next-line react/exhaustive-deps -- once for each response
  }, [rows])

  const isChosen = ({ id }: Row) => chosen.includes(id)
  const areAllChosen = rows.length > 0 && rows.every(isChosen)
  const checkboxClass = 'size-5 accent-brand-strong'
  // While a search is loading and after it has failed, the visible rows are not its results, so a bulk
  // change must not include them.
  const areRowsOutdated = loading || Boolean(failure)

  const selectInPlace = useRowsInPlace(chosen.length > 0)
  const header = useRef<HTMLLabelElement>(null)

  const column: Column<Row> = {
    header: (
      <label ref={header} className="max-md:flex max-md:items-center max-md:gap-2">
        <input
          type="checkbox"
          className={checkboxClass}
          checked={areAllChosen}
          disabled={areRowsOutdated}
          onChange={({ target }) =>
            selectInPlace(target, () =>
              setSelectedIds(areAllChosen ? [] : rows.map(({ id }) => id)),
            )
          }
        />
        <span className="md:sr-only">Chọn tất cả</span>
      </label>
    ),
    cell: (row) => (
      <input
        type="checkbox"
        aria-label={`Chọn ${label(row) ?? row.id}`}
        className={checkboxClass}
        checked={isChosen(row)}
        disabled={(areRowsOutdated && !isChosen(row)) || isDisabled?.(row)}
        onChange={({ target }) =>
          selectInPlace(target, () =>
            setSelectedIds((old) =>
              target.checked ? [...old, row.id] : old.filter((other) => other !== row.id),
            ),
          )
        }
      />
    ),
  }
  return {
    chosen,
    column,
    /**
     * Deselects these rows, for example after their bulk change. Rows that were selected during the
     * request stay selected.
     */
    deselect(ids: readonly number[]) {
      const change = () => setSelectedIds((old) => old.filter((id) => !ids.includes(id)))
      // Scroll back as well. Otherwise, the next bar would appear under the page header.
      if (header.current) keepInPlace(header.current, change)
      else change()
    },
    /**
     * Call this function after a failed bulk change. It reloads the list if necessary, and
     * deselects records that somebody else has deleted, because these would make the next change
     * fail, too. If the server doesn't name the deleted records, they are deselected when their
     * page has reloaded without them.
     */
    handleRefusal(failure: unknown, reload: () => void) {
      refreshAfterFailure(failure, reload)
      const status = statusOf(failure)
      if (mayHaveSucceeded(failure)) idsToVerify.current = chosen
      if (status !== 404 && status !== 422) return
      const refusedIds = findRefusedPositions(failure).flatMap((entry) => chosen[entry] ?? [])
      const isHidden = (id: number) => !isShown(id)
      if (refusedIds.length) {
        idsToVerify.current = refusedIds.filter(isShown)
        deselectMissing(refusedIds.filter(isHidden))
      } else {
        idsToVerify.current = chosen.filter(isShown)
        // Rows on other pages may be the reason for the failure, and users can't deselect them
        // here.
        if (!fieldErrors(failure))
          deselectMissing(chosen.filter(isHidden), 'không hiển thị trên trang này')
      }
      if (status === 422) reload()
    },
  }
}
