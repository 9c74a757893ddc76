import { useCallback, useRef, useState } from 'react'
import type { Data } from '@/api/responses'
import { withTimeout, mayHaveSucceeded, statusOf } from '@/api/request'
import type { Loaded } from '@/ui/useLoaded'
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
export interface EditableRows<Row> {
  setRows: (change: (rows: Row[]) => Row[]) => void
  /** Loads them again after a change, perhaps from their first page on. */
  reload: () => void
  /** Loads what is on show again after one that failed, and says nothing when this fails, too. */
  refreshSilently: () => void
  /** Waits for the newest load, and gives its failure. */
  waitUntilLoaded: () => Promise<unknown>
  /** All rows there are stand on the page: a new one belongs at their end. */
  hasAllRows?: boolean
}

export const editableRows = <Row>({
  data,
  setData,
  refreshSilently,
  waitUntilLoaded,
}: Loaded<Data<Row[]>>): EditableRows<Row> => ({
  setRows: (change) => setData((old) => old && { ...old, data: change(old.data) }),
  reload: refreshSilently,
  refreshSilently,
  waitUntilLoaded,
  hasAllRows: data !== undefined,
})

/** The rows of a list with figures about them beside it, which change with them. */
export const withStatistics = <List extends Pick<Loaded<unknown>, 'reload' | 'refreshSilently'>>(
  list: List,
  figures: Pick<Loaded<unknown>, 'reload' | 'refreshSilently'>,
  reload = list.reload,
): List => ({
  ...list,
  reload() {
    reload()
    figures.reload()
  },
  refreshSilently() {
    list.refreshSilently()
    figures.refreshSilently()
  },
})

/** One of several lists that a page loads together. */
export const editablePart = <All extends object, Name extends keyof All>(
  { data, setData, refreshSilently, waitUntilLoaded }: Loaded<All>,
  name: Name,
) => ({
  setRows: (change: (rows: All[Name]) => All[Name]) =>
    setData((old) => old && { ...old, [name]: change(old[name]) }),
  reload: refreshSilently,
  refreshSilently,
  waitUntilLoaded,
  isWhole: data !== undefined,
})

/** The record of a page about one, as a single row. */
export const editableRecord = <Row>({
  setData,
  refreshSilently,
  waitUntilLoaded,
}: Loaded<Data<Row>>): EditableRows<Row> => ({
  setRows: (change) => setData((old) => old?.data && { ...old, data: change([old.data])[0]! }),
  reload: refreshSilently,
  refreshSilently,
  waitUntilLoaded,
})

/** For the deletion on a record's own page, which leads back to the list once the record is gone. */
export const leaveAfterDeletion = (
  toList: () => void,
  {
    refreshSilently,
    waitUntilLoaded,
  }: Pick<EditableRows<never>, 'refreshSilently' | 'waitUntilLoaded'>,
) => ({
  setRows() {},
  reload: toList,
  async refreshSilently() {
    refreshSilently()
    if (isGone(await waitUntilLoaded())) toList()
  },
})

/** What a change makes of rows: these fields of theirs, nothing that shows, or none of the rows at all. */
export type Outcome<Row> = Partial<Row> | null | undefined | 'gone'

/**
 * Ends a change that the server has taken. The rows show at once what was sent or answered, whatever becomes of
 * loading them again: else the next edit would begin with the old values and write them back.
 */
export function applyRowChange<Row extends WithId>(
  { setRows, reload }: Pick<EditableRows<Row>, 'setRows' | 'reload'>,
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
export function refreshAfterFailure(failure: unknown, refreshSilently: () => void) {
  if (mayHaveSucceeded(failure) || isGone(failure)) refreshSilently()
}

/** The same for what a row's button does. The row is busy until it shows what came of it. */
export async function handleRowChangeFailure(
  failure: unknown,
  {
    refreshSilently,
    waitUntilLoaded,
  }: Pick<EditableRows<unknown>, 'refreshSilently' | 'waitUntilLoaded'>,
) {
  refreshAfterFailure(failure, refreshSilently)
  if (mayHaveSucceeded(failure)) await withTimeout(waitUntilLoaded()).catch(() => {})
}

export const isGone = (failure: unknown) => statusOf(failure) === 404

export const mayBeSaved = 'Có thể thay đổi vừa rồi đã được lưu.'
/** The same where the list is on show. */
export const unsureText = `${mayBeSaved} Hãy xem danh sách trước khi thử lại.`

/** For the details of a failure's message, where a second press would do once more what the first one has done. */
export const duplicateWarning = (failure: unknown, advice = unsureText) =>
  mayHaveSucceeded(failure) ? advice : undefined

/** Ends the save of a row's form, or of a new row's. */
export const createSaveHandler =
  <Row extends WithId>(rows: EditableRows<Row>, form: { record?: Row | null; close: () => void }) =>
  (sent: Partial<Row> | null | undefined) => {
    form.close()
    if (form.record) return applyRowChange(rows, [form.record.id], sent)
    if (rows.hasAllRows && sent?.id !== undefined) {
      return rows.setRows((old) => [...old.filter(({ id }) => id !== sent.id), sent as Row])
    }
    reloadAfterSave(rows)
  }

/** Loads what the server has made. If that fails, a toast says so, or people would make the same record again. */
export function reloadAfterSave({ reload, waitUntilLoaded }: Loads) {
  reload()
  void waitUntilLoaded().then((failure) => {
    if (failure) toast.success(savedOnly)
  })
}

const savedOnly = 'Đã lưu, nhưng chưa tải lại được danh sách.'

type Loads = Pick<EditableRows<never>, 'reload' | 'waitUntilLoaded'>

/** Waits until the page shows what the server has made: who doesn't see it makes it twice. Gives why it doesn't. */
export function reloadAndWait({ reload, waitUntilLoaded }: Loads): Promise<unknown> {
  reload()
  return withTimeout(waitUntilLoaded(), 15_000).catch((late: unknown) => late)
}

/** Ends an import or a generation into a list that doesn't show when it loads: the dialog stays until it has. */
export async function reloadThenClose(rows: Loads, close: () => void) {
  const failure = await reloadAndWait(rows)
  close()
  if (failure) toast.success(savedOnly)
}

interface SwitchOptions<Row> {
  /** The field that it switches. */
  field: keyof Row
  rows: EditableRows<Row>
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
      applyRowChange(rows, [record.id], { ...answer?.data, [field]: isOn } as Partial<Row>)
      onDone?.(isOn, record)
    },
    (failure) => {
      onFailure(failure)
      return handleRowChangeFailure(failure, rows)
    },
  )

interface RemovalOptions<Row> {
  rows: Pick<EditableRows<Row>, 'setRows' | 'reload' | 'refreshSilently'>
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
      applyRowChange(rows, [row.id], 'gone')
      onDone?.(row)
    },
    (failure) => {
      onFailure(failure)
      refreshAfterFailure(failure, rows.refreshSilently)
    },
  )
