import { useCallback, useRef, useState } from 'react'
import type { Data } from '@/api/answers'
import { mayHaveArrived, statusOf } from '@/api/request'
import type { Loaded } from '@/ui/newest'
import { toast } from '@/ui/toast'

export interface WithId {
  id: number
}

/**
 * What the buttons of a row do: one run at a time for each record, while the other rows' buttons keep
 * working. `onFailure` shows the failure as the page wants it; the row stays busy until it is done.
 */
export function useRecordAction<T extends WithId>(
  action: (record: T) => Promise<unknown>,
  onFailure: (failure: unknown, record: T) => unknown = () => {},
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
      await latest.current.onFailure(failure, record)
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
  /** While its form saves, no other takes its place: that one would begin with old values. */
  isHeld: boolean
  hold: (isHeld: boolean) => void
}

/** A form or question about a record: what is open, and the operation that opens it. */
export function useOpening<T>(): [Opening<T> | null, (record: T) => void] {
  const [opening, setOpening] = useState<Opening<T> | null>(null)
  const count = useRef(0)
  const open = useCallback((record: T) => {
    const key = (count.current += 1)
    const close = () => setOpening((now) => (now?.key === key ? null : now))
    const hold = (isHeld: boolean) =>
      setOpening((now) => (now?.key === key && now.isHeld !== isHeld ? { ...now, isHeld } : now))
    setOpening((now) => (now?.isHeld ? now : { key, record, close, hold, isHeld: false }))
  }, [])
  return [opening, open]
}

/** The rows that a page shows and changes. Every change of them ends in a function below, or in the dialog that makes it. */
export interface EditedRows<Row> {
  setRows: (change: (rows: Row[]) => Row[]) => void
  reload: () => void
  /** Waits for the newest load, and gives its failure. */
  settled: () => Promise<unknown>
}

export const editedRows = <Row>({
  setData,
  reload,
  settled,
}: Loaded<Data<Row[]>>): EditedRows<Row> => ({
  setRows: (change) => setData((old) => old && { ...old, data: change(old.data) }),
  reload,
  settled,
})

/** One of several lists that a page loads together. */
export const editedPart = <All extends object, Name extends keyof All>(
  { setData, reload, settled }: Loaded<All>,
  name: Name,
) => ({
  setRows: (change: (rows: All[Name]) => All[Name]) =>
    setData((old) => old && { ...old, [name]: change(old[name]) }),
  reload,
  settled,
})

/** The record of a page about one, as a single row. */
export const editedRecord = <Row>({
  setData,
  reload,
  settled,
}: Loaded<Data<Row>>): EditedRows<Row> => ({
  setRows: (change) => setData((old) => old?.data && { ...old, data: change([old.data])[0]! }),
  reload,
  settled,
})

/** For the page of a record, which leads back to its list once that is gone, or nobody knows whether it is. */
export const leftFor = (toList: () => void) => ({ setRows() {}, reload: toList })

/** What a change makes of rows: these fields of theirs, nothing that shows, or none of the rows at all. */
export type Outcome<Row> = Partial<Row> | null | undefined | 'gone'

/**
 * Ends a change that the server has taken. The rows show at once what was sent or answered, whatever becomes of
 * loading them again: else the next edit would begin with the old values and write them back.
 */
export function rowsChanged<Row extends WithId>(
  { setRows, reload }: Pick<EditedRows<Row>, 'setRows' | 'reload'>,
  ids: readonly number[],
  outcome: Outcome<Row>,
) {
  // What is left out of a request stays as it was.
  const changes = Object.fromEntries(
    Object.entries(outcome ?? {}).filter(([, value]) => value !== undefined),
  )
  setRows((rows) =>
    outcome === 'gone'
      ? rows.filter(({ id }) => !ids.includes(id))
      : rows.map((row) => (ids.includes(row.id) ? { ...row, ...changes } : row)),
  )
  reload()
}

/**
 * Ends a change that failed. The server may have made it though no answer came, or somebody else has deleted the
 * record: the page then shows what the server has, or the next press would do it twice, undo it or be refused for ever.
 */
export function changeFailed(failure: unknown, reload: () => void) {
  const isUnsure = mayHaveArrived(failure)
  if (isUnsure) toast.warning(unsureText)
  if (isUnsure || isGone(failure)) reload()
}

/** The same for what a row's button does. The row is busy until it shows what came of it. */
export async function rowChangeFailed(
  failure: unknown,
  { reload, settled }: Pick<EditedRows<unknown>, 'reload' | 'settled'>,
) {
  changeFailed(failure, reload)
  if (mayHaveArrived(failure)) await settled()
}

export const isGone = (failure: unknown) => statusOf(failure) === 404

export const unsureText =
  'Thay đổi vừa rồi vẫn có thể đã được lưu. Hãy xem danh sách trước khi thử lại.'

/** Ends the save of a row's form, or of a new row's. */
export const rowSaved =
  <Row extends WithId>(rows: EditedRows<Row>, form: { record?: Row | null; close: () => void }) =>
  (sent: Partial<Row> | null | undefined) => {
    rowsChanged(rows, form.record ? [form.record.id] : [], sent)
    form.close()
    if (form.record) return
    // Who sees neither the new row nor that it was saved makes it twice.
    void rows.settled().then((failure) => {
      if (failure) toast.success('Đã lưu, nhưng chưa tải lại được danh sách.')
    })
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
 * pressed the same button. Until that is known, the page lets nobody edit the row: its form would write the old
 * state back.
 */
export const useSwitch = <Row extends WithId>({
  field,
  rows,
  send,
  onDone,
  onFailure,
}: SwitchOptions<Row>) =>
  useRecordAction<Row>(
    async (record) => {
      const answer = (await send(record.id)) as { data?: Partial<Row> | null } | null | undefined
      const isOn = Boolean(answer?.data?.[field] ?? !record[field])
      rowsChanged(rows, [record.id], { [field]: isOn } as Partial<Row>)
      onDone?.(isOn, record)
    },
    (failure) => {
      onFailure(failure)
      return rowChangeFailed(failure, rows)
    },
  )

interface RemovalOptions<Row> {
  rows: Pick<EditedRows<Row>, 'setRows' | 'reload'>
  question: string
  remove: (row: Row) => Promise<unknown>
  onDone?: (row: Row) => void
  onFailure: (failure: unknown) => void
}

/** The button that deletes a row, where the browser asks. `DeleteDialog` asks by itself. */
export const useRemoval = <Row extends WithId>({
  rows,
  question,
  remove,
  onDone,
  onFailure,
}: RemovalOptions<Row>) =>
  useRecordAction<Row>(
    async (row) => {
      if (!window.confirm(question)) return
      await remove(row)
      rowsChanged(rows, [row.id], 'gone')
      onDone?.(row)
    },
    (failure) => {
      onFailure(failure)
      changeFailed(failure, rows.reload)
    },
  )
