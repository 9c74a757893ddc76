import { useEffect, useRef, useState } from 'react'
import { fieldErrors, mayHaveSucceeded, statusOf } from '@/api/request'
import { toast } from '@/ui/toast'
import { refreshAfterFailure } from './actions'
import type { Column } from './DataTable'

interface SelectionOptions<Row> {
  /** The rows on show. */
  rows: Row[]
  /** Names the page and filters that they belong to, where they aren't the whole list. */
  place?: string
  /** Names a row's box for a screen reader. */
  label: (row: Row) => string | null | undefined
  /** Whose box can't be ticked by itself. The header's box takes such rows along. */
  isDisabled?: (row: Row) => boolean
}

/** Which entries of the list that was sent a refusal names, as in "lead_ids.2". */
const entriesNamed = (failure: unknown) =>
  Object.keys(fieldErrors(failure) ?? {}).flatMap((field) => {
    const entry = /\.(\d+)(\.|$)/.exec(field)
    return entry ? [Number(entry[1])] : []
  })

/**
 * Rows chosen for a common change: their ids in the order of ticking, across pages and reloads. `column`
 * goes before the table's others.
 */
export function useSelection<Row extends { id: number }>({
  rows,
  place,
  label,
  isDisabled,
}: SelectionOptions<Row>) {
  const [ticked, setTicked] = useState<number[]>([])
  /** Ticked, and taken for deleted. Those that have only moved to another page count again once it shows them. */
  const [gone, setGone] = useState<number[]>([])
  const isShown = (id: number) => rows.some((row) => row.id === id)
  const chosen = ticked.filter((id) => isShown(id) || !gone.includes(id))
  const leave = (ids: number[], which = 'không còn trong danh sách') => {
    if (!ids.length) return
    setGone((old) => [...old, ...ids])
    toast.info(`Đã bỏ chọn ${ids.length} mục ${which}.`)
  }

  /** Where each row stood when it was last shown. */
  const places = useRef(new Map<number, string | undefined>())
  /** Ticked when a change was refused, until their own page has loaded again. */
  const doubtful = useRef<number[]>([])
  useEffect(() => {
    for (const { id } of rows) places.current.set(id, place)
    const isHere = (id: number) => places.current.get(id) === place
    const missing = doubtful.current.filter((id) => isHere(id) && !isShown(id))
    doubtful.current = doubtful.current.filter((id) => !isHere(id))
    setGone((old) => (old.some(isShown) ? old.filter((id) => !isShown(id)) : old))
    leave(missing.filter((id) => chosen.includes(id)))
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
        onChange={() => setTicked(areAll ? [] : rows.map(({ id }) => id))}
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
          setTicked((old) =>
            target.checked ? [...old, row.id] : old.filter((other) => other !== row.id),
          )
        }
      />
    ),
  }
  return {
    chosen,
    column,
    clear: () => setTicked([]),
    /**
     * Ends a common change that failed, like `refreshAfterFailure`. A record that somebody else has deleted would block the
     * next one too, so it leaves the selection: when the refusal names it, else once its page has loaded without it.
     */
    refused(failure: unknown, reload: () => void) {
      refreshAfterFailure(failure, reload)
      const status = statusOf(failure)
      if (mayHaveSucceeded(failure)) doubtful.current = chosen
      if (status !== 404 && status !== 422) return
      const named = entriesNamed(failure).flatMap((entry) => chosen[entry] ?? [])
      const isHidden = (id: number) => !isShown(id)
      if (named.length) {
        doubtful.current = named.filter(isShown)
        leave(named.filter(isHidden))
      } else {
        doubtful.current = chosen.filter(isShown)
        // Nobody could untick them here, and each further change may be refused for one of them.
        if (!fieldErrors(failure)) leave(chosen.filter(isHidden), 'không hiển thị trên trang này')
      }
      if (status === 422) reload()
    },
    /** A record that is gone must not be changed along with the others. */
    forget: ({ id }: { id: number }) => setTicked((old) => old.filter((other) => other !== id)),
  }
}
