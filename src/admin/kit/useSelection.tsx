import { useState } from 'react'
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
  const [chosen, setChosen] = useState<number[]>([])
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
    /** A record that is gone must not be changed along with the others. */
    forget: ({ id }: { id: number }) => setChosen((old) => old.filter((other) => other !== id)),
  }
}
