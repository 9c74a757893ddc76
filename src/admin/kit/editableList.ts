import type { Data } from '@/api/responses'
import type { Loaded } from '@/ui/useLoaded'

export interface WithId {
  id: number
}

/**
 * The rows of a list with the functions that update them. After a change, pages don't call these
 * functions themselves, but `applyRowChange`, `reloadAfterChange` or `refreshAfterFailure`.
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

/**
 * Returns the list with a `reload` that keeps the current page and its rows visible. Use it if the user can
 * open another page or type in a row while the change is being saved.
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

/** Returns the list that a response contains in the field `name`, usually "data". */
export const toEditableList = <
  Response extends { [field in Name]: unknown[] },
  Name extends keyof Response,
>(
  loaded: Loaded<Response>,
  name: Name,
): EditableList<Response[Name][number]> => ({
  ...withSilentReload(loaded),
  rows: loaded.data?.[name] ?? [],
  setRows: (change) => loaded.setData((old) => old && { ...old, [name]: change(old[name]) }),
  hasAllRows: loaded.data !== undefined,
})

/** Returns the record of a detail page as a list with one row, so that the same functions can update it. */
export const toListWithOneRow = <Row>(loaded: Loaded<Data<Row>>): EditableList<Row> => ({
  ...withSilentReload(loaded),
  rows: loaded.data ? [loaded.data.data] : [],
  setRows: (change) =>
    loaded.setData((old) => old?.data && { ...old, data: change([old.data])[0]! }),
})
