import { useCallback, useRef, useState } from 'react'
import type { Data } from '@/api/answers'
import type { Loaded } from '@/ui/newest'

export interface WithId {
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

/** The rows that a page shows and changes. Every change of them ends in a function below, or in the dialog that makes it. */
export interface EditedRows<Row> {
  setRows: (change: (rows: Row[]) => Row[]) => void
  reload: () => void
}

export const editedRows = <Row>({ setData, reload }: Loaded<Data<Row[]>>): EditedRows<Row> => ({
  setRows: (change) => setData((old) => old && { ...old, data: change(old.data) }),
  reload,
})

/** The record of a page about one, as a single row. */
export const editedRecord = <Row>({ setData, reload }: Loaded<Data<Row>>): EditedRows<Row> => ({
  setRows: (change) => setData((old) => old?.data && { ...old, data: change([old.data])[0]! }),
  reload,
})

/**
 * Ends a change that the server has taken. The rows show at once what was sent or answered, whatever becomes of
 * loading them again: else the next edit would begin with the old values and write them back.
 */
export function rowsChanged<Row extends WithId>(
  { setRows, reload }: EditedRows<Row>,
  ids: number[],
  accepted: Partial<Row> | null | undefined,
) {
  // What is left out of a request stays as it was.
  const changes = Object.fromEntries(
    Object.entries(accepted ?? {}).filter(([, value]) => value !== undefined),
  )
  setRows((rows) => rows.map((row) => (ids.includes(row.id) ? { ...row, ...changes } : row)))
  reload()
}

/** Ends a deletion in the same way. */
export function rowsGone<Row extends WithId>(
  { setRows, reload }: EditedRows<Row>,
  gone: readonly number[],
) {
  setRows((rows) => rows.filter(({ id }) => !gone.includes(id)))
  reload()
}

/** Ends the save of a row's form, or of a new row's. */
export const rowSaved =
  <Row extends WithId>(rows: EditedRows<Row>, form: { record?: Row | null; close: () => void }) =>
  (sent: Partial<Row> | null | undefined) => {
    rowsChanged(rows, form.record ? [form.record.id] : [], sent)
    form.close()
  }

interface SwitchOptions<Row> {
  /** The field that it switches. */
  field: keyof Row
  rows: EditedRows<Row>
  send: (id: number) => Promise<unknown>
  onDone?: (isOn: boolean, record: Row) => void
  onFailure: (failure: unknown) => void
}

/**
 * The button that switches a row on and off. The row then has the state that came back: somebody else may have
 * pressed the same button.
 */
export const useSwitch = <Row extends WithId>({
  field,
  rows,
  send,
  onDone,
  onFailure,
}: SwitchOptions<Row>) =>
  useRecordAction<Row>(async (record) => {
    const answer = (await send(record.id)) as { data?: Partial<Row> | null } | null | undefined
    const isOn = Boolean(answer?.data?.[field] ?? !record[field])
    rowsChanged(rows, [record.id], { [field]: isOn } as Partial<Row>)
    onDone?.(isOn, record)
  }, onFailure)
