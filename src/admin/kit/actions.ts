import { useCallback, useRef, useState } from 'react'
import type { Data } from '@/api/answers'
import type { Loaded } from '@/ui/newest'

interface WithId {
  id: number
}

/**
 * What the buttons of a row do: one run at a time for each record, while the other rows' buttons keep
 * working. `onFailure` shows the failure as the page wants it.
 */
export function useRecordAction<T extends WithId>(
  action: (record: T) => Promise<unknown>,
  onFailure: (failure: unknown, record: T) => void = () => {},
): [run: (record: T) => Promise<void>, isBusy: (record: T) => boolean] {
  const [busy, setBusy] = useState<ReadonlySet<number>>(new Set())
  const running = useRef(new Set<number>())
  const latest = useRef({ action, onFailure })
  latest.current = { action, onFailure }

  const run = useCallback(async (record: T) => {
    if (running.current.has(record.id)) return
    running.current.add(record.id)
    setBusy(new Set(running.current))
    try {
      await latest.current.action(record)
    } catch (failure) {
      latest.current.onFailure(failure, record)
    } finally {
      running.current.delete(record.id)
      setBusy(new Set(running.current))
    }
  }, [])
  return [run, (record) => busy.has(record.id)]
}

export interface Opening<T> {
  /** New for each opening: give it to the form as `key`, so that it starts afresh. */
  key: number
  record: T
  /** Closes this opening, and nothing that was opened since. */
  close: () => void
}

/** A dialog about a record: what is open, and the operation that opens it. */
export function useOpening<T>(): [Opening<T> | null, (record: T) => void] {
  const [opening, setOpening] = useState<Opening<T> | null>(null)
  const count = useRef(0)
  const open = useCallback((record: T) => {
    const key = (count.current += 1)
    const close = () => setOpening((now) => (now?.key === key ? null : now))
    setOpening({ key, record, close })
  }, [])
  return [opening, open]
}

/** A list that a form beside its rows changes. */
export interface EditedRows<Row> {
  setRows: (change: (rows: Row[]) => Row[]) => void
  reload: () => void
}

export const editedRows = <Row>({ setData, reload }: Loaded<Data<Row[]>>): EditedRows<Row> => ({
  setRows: (change) => setData((old) => old && { ...old, data: change(old.data) }),
  reload,
})

/**
 * Ends the save of a row's form, or of a new row's. The row shows at once what was sent or answered: until the
 * list has loaded again, the next edit would begin with the old values and write them back.
 */
export const rowSaved =
  <Row extends WithId>(
    { setRows, reload }: EditedRows<Row>,
    form: { record?: Row | null; close: () => void },
  ) =>
  (sent: Partial<Row> | null | undefined) => {
    // What is left out of a request stays as it was.
    const changes = Object.fromEntries(
      Object.entries(sent ?? {}).filter(([, value]) => value !== undefined),
    )
    setRows((rows) =>
      rows.map((row) => (row.id === form.record?.id ? { ...row, ...changes } : row)),
    )
    reload()
    form.close()
  }
