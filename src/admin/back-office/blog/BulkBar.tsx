import type { ReactNode } from 'react'
import type { Outcome } from '@/admin/kit/actions'
import { refusalText } from '@/admin/kit/useRecordForm'
import { serverMessage } from '@/api/request'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { toast } from '@/ui/toast'

export interface BulkChanges<Row> {
  /** What a button makes of the chosen records. */
  statuses: { label: string; makes: Partial<Row> }[]
  change: (ids: number[], makes: Partial<Row>) => Promise<unknown>
  remove: (ids: number[]) => Promise<unknown>
}

interface BulkBarProps<Row> extends BulkChanges<Row> {
  /** What the records are called. */
  noun: string
  ids: number[]
  onClear: () => void
  onChanged: (ids: number[], made: Outcome<Row>) => void
  onRefused: (failure: unknown) => void
}

/** What can be done to all chosen records at once. */
export function BulkBar<Row>({
  noun,
  ids,
  statuses,
  change,
  remove,
  onClear,
  onChanged,
  onRefused,
}: BulkBarProps<Row>) {
  const [run, busy] = useAction(async (makes: Partial<Row> | 'gone') => {
    try {
      await (makes === 'gone' ? remove(ids) : change(ids, makes))
    } catch (failure) {
      if (makes === 'gone') toast.error(whyNotDeleted(noun)(failure))
      else toast.error(`Không thể cập nhật trạng thái ${noun}`, refusalText(failure, ''))
      return onRefused(failure)
    }
    toast.success(`${makes === 'gone' ? 'Xóa' : 'Cập nhật trạng thái'} ${count} thành công`)
    onClear()
    onChanged(ids, makes)
  })
  const count = `${ids.length} ${noun}`
  const button = (label: ReactNode, onClick: () => unknown, look: 'secondary' | 'danger') => (
    <Button key={String(label)} look={look} disabled={busy} onClick={onClick}>
      {label}
    </Button>
  )
  if (!ids.length) return null
  return (
    <section
      aria-label="Thao tác hàng loạt"
      className="mb-5 flex flex-wrap items-center gap-2 rounded-xl bg-orange-50 p-4"
    >
      <p className="mr-auto font-medium">Đã chọn {count}</p>
      {statuses.map(({ label, makes }) => button(label, () => run(makes), 'secondary'))}
      {button(
        'Xóa',
        () => window.confirm(`Bạn có chắc chắn muốn xóa ${count} đã chọn?`) && run('gone'),
        'danger',
      )}
      {button('Bỏ chọn', onClear, 'secondary')}
    </section>
  )
}

export const whyNotDeleted = (noun: string) => (failure: unknown) =>
  serverMessage(failure) ?? `Không thể xóa ${noun}`
