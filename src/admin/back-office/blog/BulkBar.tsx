/*
 * Runs one action on the selected records and shows the bar with its buttons. A button passes
 * either the fields to set or the word 'deleted' to `changeSelected`, which sends the request,
 * reports the result in a toast and then updates the selection and the list. The bar keeps no
 * state of its own: the ids and the busy flag come in as props.
 */
import type { EditableList, WithId } from '@/admin/kit/editableList'
import { applyRowChange } from '@/admin/kit/listChanges'
import { describeFailure } from '@/admin/kit/failures'
import type { useSelection } from '@/admin/kit/useSelection'
import { serverMessage } from '@/api/request'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { toast } from '@/ui/toast'

export interface BulkChanges<Row> {
  /** Buttons that change the selected records, each with the fields that it sets. */
  statusButtons: { label: string; rowChange: Partial<Row> }[]
  /**
   * Must reject on failure, as must `remove`, because a resolved promise counts as success.
   */
  change: (ids: number[], rowChange: Partial<Row>) => Promise<unknown>
  remove: (ids: number[]) => Promise<unknown>
}

interface BulkChangeOptions<Row extends WithId> extends BulkChanges<Row> {
  noun: string
  selection: Pick<ReturnType<typeof useSelection<Row>>, 'chosen' | 'deselect' | 'handleRefusal'>
  list: EditableList<Row>
}

/** Changes or deletes all selected records at once. */
export const useBulkChange = <Row extends WithId>({
  noun,
  selection: { chosen, deselect, handleRefusal },
  list,
  change,
  remove,
}: BulkChangeOptions<Row>) =>
  useAction(async (rowChange: Partial<Row> | 'deleted') => {
    const isDeletion = rowChange === 'deleted'
    try {
      // `chosen` is fixed for this run, so the request, the success text and the row changes below
      // concern the same ids even if the selection changes meanwhile.
      await (isDeletion ? remove(chosen) : change(chosen, rowChange))
    } catch (failure) {
      if (isDeletion) toast.error(describeDeletionFailure(noun)(failure))
      else toast.error(`Không thể cập nhật trạng thái ${noun}`, describeFailure(failure))
      // Returning here skips the success steps. The refresh is handed over as a function, so
      // `handleRefusal` decides whether to call it.
      return handleRefusal(failure, list.refreshSilently)
    }
    const actionName = isDeletion ? 'Xóa' : 'Cập nhật trạng thái'
    toast.success(`${actionName} ${chosen.length} ${noun} thành công`)
    deselect(chosen)
    // Updates the listed rows from the same value that was requested, including 'deleted'. This
    // must wait for the server's success, or the list would show a change that was refused.
    applyRowChange(list, chosen, rowChange)
  })

interface BulkBarProps<Row extends WithId> {
  /** Name of the record type, used in the texts. */
  noun: string
  selectedIds: number[]
  statusButtons: BulkChanges<Row>['statusButtons']
  changeSelected: (rowChange: Partial<Row> | 'deleted') => unknown
  isChanging: boolean
  onClear: () => void
}

export function BulkBar<Row extends WithId>({
  noun,
  selectedIds,
  statusButtons,
  changeSelected,
  isChanging,
  onClear,
}: BulkBarProps<Row>) {
  const selectionText = `${selectedIds.length} ${noun}`
  // Disabling the buttons during a change keeps a second action from starting on the same ids. The
  // label is also the key, so the labels of `statusButtons` must differ.
  const renderButton = (label: string, onClick: () => unknown, look: 'secondary' | 'danger') => (
    <Button key={label} look={look} disabled={isChanging} onClick={onClick}>
      {label}
    </Button>
  )
  // With nothing selected there is no bar, so the buttons cannot send an empty list of ids.
  if (!selectedIds.length) return null
  return (
    <section
      aria-label="Thao tác hàng loạt"
      className="mb-5 flex flex-wrap items-center gap-2 rounded-xl bg-orange-50 p-4"
    >
      <p className="mr-auto font-medium">Đã chọn {selectionText}</p>
      {statusButtons.map(({ label, rowChange }) =>
        renderButton(label, () => changeSelected(rowChange), 'secondary'),
      )}
      {renderButton(
        'Xóa',
        () =>
          window.confirm(`Bạn có chắc chắn muốn xóa ${selectionText} đã chọn?`) &&
          changeSelected('deleted'),
        'danger',
      )}
      {renderButton('Bỏ chọn', onClear, 'secondary')}
    </section>
  )
}

/**
 * Takes the noun first, so the result can serve directly as the error text of a delete dialog. A
 * message from the server wins over the general one.
 */
export const describeDeletionFailure = (noun: string) => (failure: unknown) =>
  serverMessage(failure) ?? `Không thể xóa ${noun}`
