import { useEffect, useState } from 'react'
import { statusOf } from '@/api/request'
import type { Column } from './DataTable'

interface SelectionOptions<Row> {
  /** The rows on show. */
  rows: Row[]
  /** Names a row's box for a screen reader. */
  label: (row: Row) => string | null | undefined
  /** Whose box can't be ticked by itself. The header's box takes such rows along. */
  isDisabled?: (row: Row) => boolean
}

/**
 * Rows chosen for a common change: their ids in the order of ticking, across pages and reloads. `column`
 * goes before the table's others.
 */
export function useSelection<Row extends { id: number }>({
  rows,
  label,
  isDisabled,
}: SelectionOptions<Row>) {
  const [ticked, setChosen] = useState<number[]>([])
  /** Ticked before a refusal and not loaded since. They count again once the list has shown them. */
  const [doubtful, setDoubtful] = useState<number[]>([])
  const isShown = (id: number) => rows.some((row) => row.id === id)
  const chosen = ticked.filter((id) => isShown(id) || !doubtful.includes(id))
  useEffect(() => {
    setDoubtful((old) => (old.some(isShown) ? old.filter((id) => !isShown(id)) : old))
    // oxlint-disable-next-line react/exhaustive-deps -- once for each answer
  }, [rows])

  const isChosen = ({ id }: Row) => chosen.includes(id)
  const areAll = rows.length > 0 && rows.every(isChosen)
  const box = 'size-5 accent-brand-strong'

  const column: Column<Row> = {
    header: (
      <input
        type="checkbox"
        aria-label="Chọn tất cả"
        className={box}
        checked={areAll}
        onChange={() => setChosen(areAll ? [] : rows.map(({ id }) => id))}
      />
    ),
    cell: (row) => (
      <input
        type="checkbox"
        aria-label={`Chọn ${label(row) ?? row.id}`}
        className={box}
        checked={isChosen(row)}
        disabled={isDisabled?.(row)}
        onChange={({ target }) =>
          setChosen((old) =>
            target.checked ? [...old, row.id] : old.filter((other) => other !== row.id),
          )
        }
      />
    ),
  }
  return {
    chosen,
    column,
    clear: () => setChosen([]),
    /**
     * Ends a common change that failed. A record that somebody else has deleted would block the next one too,
     * so the list loads again, and what it no longer has leaves the selection.
     */
    refused(failure: unknown, reload: () => void) {
      if (![404, 422].includes(statusOf(failure) ?? 0)) return
      setDoubtful(ticked)
      reload()
    },
    /** A record that is gone must not be changed along with the others. */
    forget: ({ id }: { id: number }) => setChosen((old) => old.filter((other) => other !== id)),
  }
}
