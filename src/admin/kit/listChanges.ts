import { mayHaveSucceeded, statusOf } from '@/api/request'
import { toast } from '@/ui/toast'
import type { EditableList, ReloadableList, WithId } from './editableList'
import { markAsNew } from './newRows'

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

/**
 * Reloads a list after a successful change that the page can't show by itself, such as an import.
 * If the reload fails, a toast says that the change was saved, so that nobody repeats it.
 *
 * The returned promise resolves after the reload. Dialogs don't wait for it: otherwise they would still
 * look busy after the success message.
 */
export async function reloadAfterChange(list: ReloadableList) {
  list.reload()
  if (await list.waitUntilLoaded()) toast.success('Đã lưu, nhưng chưa tải lại được danh sách.')
}

/**
 * Reloads the list after a failed change if the response was lost or somebody else has deleted the
 * record. With the old rows, the user would repeat a change that has already happened, or that can
 * never succeed.
 */
export function refreshAfterFailure(failure: unknown, refreshSilently: () => void) {
  if (mayHaveSucceeded(failure) || isGone(failure)) refreshSilently()
}

export const isGone = (failure: unknown) => statusOf(failure) === 404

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
      markAsNew(savedRow)
      // A reload may already have added the row.
      return list.setRows((old) => [...old.filter(({ id }) => id !== savedRow.id), savedRow as Row])
    }
    void reloadAfterChange(list)
  }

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
