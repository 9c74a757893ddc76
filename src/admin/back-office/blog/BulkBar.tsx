import type { ReactNode } from 'react'
import { serverMessage } from '@/api/request'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { toast } from '@/ui/toast'

export interface BulkChanges {
  /** What a button makes of the chosen records. */
  statuses: { label: string; change: (ids: number[]) => Promise<unknown> }[]
  remove: (ids: number[]) => Promise<unknown>
}

interface BulkBarProps extends BulkChanges {
  /** What the records are called. */
  noun: string
  ids: number[]
  onClear: () => void
  onChanged: () => void
}

/** What can be done to all chosen records at once. */
export function BulkBar({ noun, ids, statuses, remove, onClear, onChanged }: BulkBarProps) {
  const [run, busy] = useAction(
    async (change: typeof remove, done: string, failed: (failure: unknown) => string) => {
      try {
        await change(ids)
      } catch (failure) {
        toast.error(failed(failure))
        return
      }
      toast.success(done)
      onClear()
      onChanged()
    },
  )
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
      {statuses.map(({ label, change }) =>
        button(
          label,
          () =>
            run(
              change,
              `Cập nhật trạng thái ${count} thành công`,
              () => `Không thể cập nhật trạng thái ${noun}`,
            ),
          'secondary',
        ),
      )}
      {button(
        'Xóa',
        () =>
          window.confirm(`Bạn có chắc chắn muốn xóa ${count} đã chọn?`) &&
          run(remove, `Xóa ${count} thành công`, whyNotDeleted(noun)),
        'danger',
      )}
      {button('Bỏ chọn', onClear, 'secondary')}
    </section>
  )
}

export const whyNotDeleted = (noun: string) => (failure: unknown) =>
  serverMessage(failure) ?? `Không thể xóa ${noun}`
