import { useCallback, useRef, useState } from 'react'
import type { Data } from '@/api/responses'
import { withTimeout, mayHaveSucceeded, statusOf } from '@/api/request'
import { toast } from '@/ui/toast'
import { toSpliced } from '@/ui/toSpliced'
import type { Loaded } from '@/ui/useLoaded'

export interface WithId {
  id: number
}

/**
 * Runs the action of a button in a row. While the action runs, further presses in the same row are
 * ignored, but the other rows' buttons work. The row stays busy until `onFailure` has finished,
 * too.
 */
export function useRecordAction<T extends WithId>(
  action: (record: T) => Promise<unknown>,
  onFailure: (failure: unknown, record: T) => unknown = () => {},
): [run: (record: T) => Promise<void>, isBusy: (record: WithId) => boolean] {
  const [renderedBusyIds, setRenderedBusyIds] = useState<ReadonlySet<number>>(new Set())
  // A second press can come before React has rendered the new state.
  const busyIds = useRef(new Set<number>())
  /** The row whose last action has failed. A toast may still say so. */
  const failedId = useRef<number>(undefined)
  const latestCallbacks = useRef({ action, onFailure })
  latestCallbacks.current = { action, onFailure }

  const run = useCallback(async (record: T) => {
    if (busyIds.current.has(record.id)) return
    busyIds.current.add(record.id)
    if (failedId.current === record.id) toast.dismissAll() // the user tries again
    failedId.current = undefined
    setRenderedBusyIds(new Set(busyIds.current))
    try {
      await latestCallbacks.current.action(record)
    } catch (failure) {
      failedId.current = record.id
      await latestCallbacks.current.onFailure(failure, record)
    } finally {
      busyIds.current.delete(record.id)
      setRenderedBusyIds(new Set(busyIds.current))
    }
  }, [])
  return [run, (record) => renderedBusyIds.has(record.id)]
}

export interface Opening<T> {
  /**
   * Changes with each opening. Use this as the form's `key`, so that the form starts with the new
   * record's values.
   */
  key: number
  record: T
  /** Closes the dialog or form. Does nothing if it has been opened again since then. */
  close: () => void
  /**
   * True while the form saves. During this time, `useOpening` opens no other record, because its
   * form could start with the values from before the save.
   */
  isSaving: boolean
  setSaving: (isSaving: boolean) => void
}

/**
 * Returns the state of an open dialog or form, which is null while it is closed, and a function
 * that opens it for a record.
 */
export function useOpening<T>(): [Opening<T> | null, (record: T) => void] {
  const [opening, setOpening] = useState<Opening<T> | null>(null)
  const lastKey = useRef(0)
  const open = useCallback((record: T) => {
    const key = (lastKey.current += 1)
    const close = () => setOpening((current) => (current?.key === key ? null : current))
    const setSaving = (isSaving: boolean) =>
      setOpening((current) =>
        current?.key === key && current.isSaving !== isSaving ? { ...current, isSaving } : current,
      )
    const newOpening = { key, record, close, setSaving, isSaving: false }
    setOpening((current) => (current?.isSaving ? current : newOpening)) // a saving form stays open
  }, [])
  return [opening, open]
}

/**
 * For a list in which a form replaces the edited row. Keeps this row in its place if somebody else
 * deletes it: without the row, the form would disappear with the typed text.
 */
export function useRowsWithForm<Row extends WithId>(
  rows: Row[],
  opening: Opening<Row | null | undefined> | null,
) {
  const editedRow = opening?.record
  const [lastPlace, setLastPlace] = useState(0)
  const place = editedRow ? rows.findIndex(({ id }) => id === editedRow.id) : -1
  if (place >= 0 && place !== lastPlace) setLastPlace(place)
  return editedRow && place < 0 ? toSpliced(rows, lastPlace, 0, editedRow) : rows
}

/**
 * The rows of a list with the functions that update them. Pages don't call these functions after a
 * change. They only say what has happened: with `applyRowChange`, `reloadAfterChange` or
 * `refreshAfterFailure`.
 */
export interface EditableList<Row> {
  rows: Row[]
  setRows: (change: (rows: Row[]) => Row[]) => void
  /** Reloads the list after a successful change. Some lists then return to their first page. */
  reload: () => void
  /** Reloads the visible rows after a failed change. If this reload fails, no error is shown. */
  refreshSilently: () => void
  /** Waits for the latest load and returns its failure, if there is one. */
  waitUntilLoaded: () => Promise<unknown>
  /** Loads the rows of the neighbouring pages, if the list has pages. */
  loadNearbyRows?: () => Promise<Row[]>
  /** True if the page shows the whole list, so that a new row can be added at the end. */
  hasAllRows?: boolean
}

export type ReloadableList = Pick<
  EditableList<never>,
  'reload' | 'refreshSilently' | 'waitUntilLoaded'
>

/** Returns the functions of a list that reload it. Such a list shows no loading state meanwhile. */
export const toReloadableList = <T>({ refreshSilently, waitUntilLoaded }: Loaded<T>) => ({
  reload: refreshSilently,
  refreshSilently,
  waitUntilLoaded,
})

export const toEditableList = <Row>(loaded: Loaded<Data<Row[]>>): EditableList<Row> => ({
  ...toReloadableList(loaded),
  rows: loaded.data?.data ?? [],
  setRows: (change) => loaded.setData((old) => old && { ...old, data: change(old.data) }),
  hasAllRows: loaded.data !== undefined,
})

/**
 * Returns the list with a `reload` that keeps its page and its rows visible. Use it for changes during
 * which the user may be reading another page, or typing in a row.
 */
export const withSilentReload = <List extends Pick<Loaded<unknown>, 'reload' | 'refreshSilently'>>(
  list: List,
): List => ({ ...list, reload: list.refreshSilently })

/** Returns the list with functions that reload its statistics, too. */
export const withStatistics = <List extends Pick<Loaded<unknown>, 'reload' | 'refreshSilently'>>(
  list: List,
  statistics: Pick<Loaded<unknown>, 'reload' | 'refreshSilently'>,
  reload = list.reload,
): List => ({
  ...list,
  reload() {
    reload()
    statistics.reload()
  },
  refreshSilently() {
    list.refreshSilently()
    statistics.refreshSilently()
  },
})

/** Returns one list of a page that loads several lists in one request. */
export const toEditableListFromField = <
  All extends { [field in Name]: unknown[] },
  Name extends keyof All,
>(
  loaded: Loaded<All>,
  name: Name,
): EditableList<All[Name][number]> => ({
  ...toReloadableList(loaded),
  rows: loaded.data?.[name] ?? [],
  setRows: (change) => loaded.setData((old) => old && { ...old, [name]: change(old[name]) }),
  hasAllRows: loaded.data !== undefined,
})

/** Returns the record of a detail page as a list with one row, so that the same functions can update it. */
export const toListWithOneRow = <Row>(loaded: Loaded<Data<Row>>): EditableList<Row> => ({
  ...toReloadableList(loaded),
  rows: loaded.data ? [loaded.data.data] : [],
  setRows: (change) =>
    loaded.setData((old) => old?.data && { ...old, data: change([old.data])[0]! }),
})

/**
 * Returns the `list` property for a `DeleteDialog` on a record's own page, which has no rows to update.
 * After the deletion, `openList` is called instead.
 */
export const leaveAfterDeletion = (
  openList: () => void,
  {
    refreshSilently,
    waitUntilLoaded,
  }: Pick<EditableList<never>, 'refreshSilently' | 'waitUntilLoaded'>,
) => ({
  setRows() {},
  reload: openList,
  async refreshSilently() {
    refreshSilently()
    const failure = await waitUntilLoaded()
    if (isGone(failure)) openList()
  },
})

/** The new values of the changed fields, or "deleted". */
export type RowChange<Row> = Partial<Row> | 'deleted'

/**
 * Updates the rows after a successful change, and then reloads the list. The reload alone isn't
 * enough: if it failed, the next form would start with the old values and save them again.
 */
export function applyRowChange<Row extends WithId>(
  { setRows, reload }: Pick<EditableList<Row>, 'setRows' | 'reload'>,
  ids: readonly number[],
  rowChange: RowChange<Row>,
) {
  if (rowChange === 'deleted') {
    setRows((rows) => rows.filter(({ id }) => !ids.includes(id)))
  } else {
    // The request didn't contain undefined fields, so these keep their values.
    const changedFields = Object.fromEntries(
      Object.entries(rowChange).filter(([, value]) => value !== undefined),
    )
    setRows((rows) =>
      rows.map((row) => (ids.includes(row.id) ? { ...row, ...changedFields } : row)),
    )
  }
  reload()
}

/** Waits until the list has reloaded. Returns the failure if the reload fails or takes too long. */
export const waitForReload = ({ waitUntilLoaded }: Pick<ReloadableList, 'waitUntilLoaded'>) =>
  withTimeout(waitUntilLoaded(), 15_000).catch((timeout: unknown) => timeout)

/**
 * Reloads a list after a successful change that the page can't show by itself, such as an import.
 * If the reload fails, a toast says that the change was saved, so that nobody repeats it.
 *
 * The returned promise resolves when the list shows the change. Dialogs don't wait for it: they would
 * still say that their request is running when a message has already reported the success.
 */
export async function reloadAfterChange(list: ReloadableList) {
  list.reload()
  if (await waitForReload(list)) toast.success('Đã lưu, nhưng chưa tải lại được danh sách.')
}

/**
 * Reloads the list after a failed change if the response was lost or somebody else has deleted the
 * record. With the old rows, the user would repeat a change that has already happened, or that can
 * never succeed.
 */
export function refreshAfterFailure(failure: unknown, refreshSilently: () => void) {
  if (mayHaveSucceeded(failure) || isGone(failure)) refreshSilently()
}

/**
 * Like `refreshAfterFailure`, for a button in a row. After a lost response, the row stays busy
 * until the list has reloaded.
 */
export async function handleRowChangeFailure(
  failure: unknown,
  {
    refreshSilently,
    waitUntilLoaded,
  }: Pick<EditableList<unknown>, 'refreshSilently' | 'waitUntilLoaded'>,
) {
  refreshAfterFailure(failure, refreshSilently)
  if (mayHaveSucceeded(failure) && (await waitForReload({ waitUntilLoaded })))
    toast.error('Chưa tải lại được danh sách. Hãy tải lại trang trước khi thử lại.')
}

export const isGone = (failure: unknown) => statusOf(failure) === 404

export const mayBeSavedText = 'Có thể thay đổi vừa rồi đã được lưu.'
/** Warns that a change may have been saved, and asks the user to look at the list before a retry. */
export const unsureText = `${mayBeSavedText} Hãy xem danh sách trước khi thử lại.`

/** Returns a warning if the response was lost, because a second try could then create a duplicate. */
export const getLostResponseWarning = (failure: unknown, advice = unsureText) =>
  mayHaveSucceeded(failure) ? advice : undefined

/** Returns an `onFailure` function that shows a toast, with a warning if the response was lost. */
export const toastFailedChange = (text: string) => (failure: unknown) =>
  toast.error(text, getLostResponseWarning(failure))

/**
 * Shows an alert after a dialog has closed. An alert stops the page from rendering, so the dialog would
 * otherwise stay visible behind the alert and still say that its request is running.
 */
export const alertAfterClosing = (text: string) => void setTimeout(() => window.alert(text), 50)

/** Adds a warning to an error text if the response was lost. */
export const withLostResponseWarning = (text: string, failure: unknown) =>
  [text, getLostResponseWarning(failure)].filter(Boolean).join('\n')

/** Like `toastFailedChange`, with `window.alert`. */
export const alertFailedChange = (text: string) => (failure: unknown) =>
  window.alert(withLostResponseWarning(text, failure))

/**
 * Returns the function that a form calls after saving a new or existing row. It closes the form and
 * updates the list. Without the saved row, it only reloads the list.
 */
export const createSaveHandler =
  <Row extends WithId>(list: EditableList<Row>, form: { record?: Row | null; close: () => void }) =>
  (savedRow?: Partial<Row> | null) => {
    form.close()
    if (form.record && savedRow) return applyRowChange(list, [form.record.id], savedRow)
    if (!form.record && list.hasAllRows && savedRow?.id !== undefined) {
      return list.setRows((old) => [...old.filter(({ id }) => id !== savedRow.id), savedRow as Row])
    }
    void reloadAfterChange(list)
  }

interface SwitchOptions<Row> {
  /** The field that the button switches on and off. */
  field: keyof Row
  /**
   * Whether only one row can have this field switched on. Switching it on then also changes another row,
   * so a second request can't undo that.
   */
  isExclusive?: boolean
  list: EditableList<Row>
  send: (id: number) => Promise<unknown>
  onDone?: (isOn: boolean, record: Row) => void
  onFailure: (failure: unknown) => void
}

/**
 * Returns the function for a button that switches a field of a row on and off. While the request is
 * running, the page must not open the row's form, which would save the old state.
 */
export const useRowToggle = <Row extends WithId>({
  field,
  isExclusive = false,
  list,
  send,
  onDone,
  onFailure,
}: SwitchOptions<Row>) =>
  useRecordAction<Row>(
    async (record) => {
      const shouldBeOn = !record[field]
      const switchField = async () => {
        const response = (await send(record.id)) as
          | { data?: Partial<Row> | null }
          | null
          | undefined
        const isOn = Boolean(response?.data?.[field] ?? shouldBeOn)
        applyRowChange(withSilentReload(list), [record.id], {
          ...response?.data,
          [field]: isOn,
        } as Partial<Row>)
        return isOn
      }
      let isOn = await switchField()
      // Somebody else had already pressed the same button, and this request has undone that.
      const canRepeat = shouldBeOn || !isExclusive
      if (isOn !== shouldBeOn && canRepeat) isOn = await switchField()
      onDone?.(isOn, record)
    },
    (failure) => {
      onFailure(failure)
      return handleRowChangeFailure(failure, list)
    },
  )

interface RemovalOptions<Row> {
  list: Pick<EditableList<Row>, 'setRows' | 'reload' | 'refreshSilently'>
  question: string
  remove: (row: Row) => Promise<unknown>
  onDone?: (row: Row) => void
  onFailure: (failure: unknown) => void
}

/**
 * Returns the function for a button that deletes a row after a browser confirmation. `DeleteDialog`
 * asks in a dialog of its own instead.
 */
export const useRemoval = <Row extends WithId>({
  list,
  question,
  remove,
  onDone,
  onFailure,
}: RemovalOptions<Row>) =>
  useRecordAction<Row>(
    async (row) => {
      if (!window.confirm(question)) return
      await remove(row)
      applyRowChange(list, [row.id], 'deleted')
      onDone?.(row)
    },
    (failure) => {
      onFailure(failure)
      refreshAfterFailure(failure, list.refreshSilently)
    },
  )
