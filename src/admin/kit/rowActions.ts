import { useCallback, useRef, useState } from 'react'
import { ignoreNotFound, mayHaveSucceeded } from '@/api/request'
import { toast } from '@/ui/toast'
import { type EditableList, type WithId, withSilentReload } from './editableList'
import { applyRowChange, refreshAfterFailure } from './listChanges'

/**
 * Runs the action of a button in a row. While the action runs, further presses in the same row are
 * ignored, but the other rows' buttons work. The row stays busy until `onFailure` has finished, too.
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
  if (mayHaveSucceeded(failure) && (await waitUntilLoaded()))
    toast.error('Chưa tải lại được danh sách. Hãy tải lại trang trước khi thử lại.')
}

interface SwitchOptions<Row> {
  /** The field that the button switches on and off. */
  field: keyof Row
  /**
   * Whether only one row can have this field switched on. Switching it on then also switches it off in
   * another row, which a second request wouldn't restore.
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
 * asks in a dialog of its own instead. For both, a row that no longer exists counts as deleted.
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
      await remove(row).catch(ignoreNotFound(undefined))
      applyRowChange(list, [row.id], 'deleted')
      onDone?.(row)
    },
    (failure) => {
      onFailure(failure)
      refreshAfterFailure(failure, list.refreshSilently)
    },
  )
