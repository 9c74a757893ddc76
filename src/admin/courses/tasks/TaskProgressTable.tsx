import { ArrowUpDown, Check, Copy, Pencil, Trash2, X } from 'lucide-react'
import { type Ref, useState } from 'react'
import type { Column } from '@/admin/kit/DataTable'
import { formatDate } from '@/admin/kit/formats'
import { PagedTable } from '@/admin/kit/PagedTable'
import type { useSelection } from '@/admin/kit/useSelection'
import { Button, IconButton } from '@/ui/Button'
import { Loading } from '@/ui/states'
import type { PagedList } from '@/ui/usePagedList'
import { lessonColumn, StepContent, typeColumn } from './stepParts'
import type { TaskProgress } from './types'

interface TaskProgressTableProps {
  list: PagedList<TaskProgress>
  /** Whether all steps are visible. Reordering needs all of them. */
  hasAllSteps: boolean
  selection: Pick<ReturnType<typeof useSelection<TaskProgress>>, 'chosen' | 'column'>
  onEdit: (step: TaskProgress) => void
  onDelete: (step: TaskProgress) => void
  onDuplicate: (step: TaskProgress) => void
  isDuplicating: (step: TaskProgress) => boolean
  onBulkDelete: () => void
  onReorder: () => void
  reorderButton: Ref<HTMLButtonElement>
}

const sortValues = {
  order: (step: TaskProgress) => step.order,
  name: (step: TaskProgress) => step.name ?? undefined,
  lesson: (step: TaskProgress) => step.lesson?.name,
}
type SortKey = keyof typeof sortValues

export function TaskProgressTable({
  list,
  hasAllSteps,
  selection: { chosen, column: checkboxColumn },
  onEdit,
  onDelete,
  onDuplicate,
  isDuplicating,
  onBulkDelete,
  onReorder,
  reorderButton,
}: TaskProgressTableProps) {
  const [sort, setSort] = useState<{ key: SortKey; isDescending: boolean }>({
    key: 'order',
    isDescending: false,
  })
  const getSortValue = sortValues[sort.key]
  const rows = [...list.rows].sort((a, b) => {
    const [x, y] = sort.isDescending
      ? [getSortValue(b), getSortValue(a)]
      : [getSortValue(a), getSortValue(b)]
    if (x === undefined || y === undefined) return 0
    return x < y ? -1 : Number(x > y)
  })
  const sortBy = (key: SortKey): Column<TaskProgress>['sort'] => ({
    direction: sort.key === key ? (sort.isDescending ? 'descending' : 'ascending') : undefined,
    onSort: () => setSort({ key, isDescending: sort.key === key && !sort.isDescending }),
  })
  const columns: Column<TaskProgress>[] = [
    checkboxColumn,
    { header: 'STT', cell: ({ order }) => order, sort: sortBy('order') },
    { header: 'Tiêu đề', cell: (step) => <StepContent step={step} />, sort: sortBy('name') },
    typeColumn,
    { ...lessonColumn, sort: sortBy('lesson') },
    {
      header: 'Trạng thái',
      cell: ({ is_active }) =>
        is_active ? (
          <Check aria-label="Hoạt động" className="size-5 text-green-700" />
        ) : (
          <X aria-label="Không hoạt động" className="size-5 text-red-700" />
        ),
    },
    { header: 'Ngày tạo', cell: ({ updated_at }) => formatDate(updated_at, 'datefullyear') },
    {
      header: 'Hành động',
      align: 'right',
      cell: (step) => (
        <>
          <IconButton
            icon={Copy}
            label="Nhân bản"
            disabled={isDuplicating(step)}
            onClick={() => onDuplicate(step)}
          />
          <IconButton icon={Pencil} label="Sửa" onClick={() => onEdit(step)} />
          <IconButton icon={Trash2} label="Xóa" onClick={() => onDelete(step)} />
        </>
      ),
    },
  ]
  return (
    <>
      <div className="mb-3 flex flex-wrap gap-2">
        <Button ref={reorderButton} look="secondary" disabled={!hasAllSteps} onClick={onReorder}>
          <ArrowUpDown aria-hidden className="size-5" /> Sắp xếp thứ tự
        </Button>
        {chosen.length > 0 && (
          <Button look="danger" onClick={onBulkDelete}>
            <Trash2 aria-hidden className="size-5" /> Xóa ({chosen.length})
          </Button>
        )}
      </div>
      <PagedTable
        label="Tác vụ"
        columns={columns}
        list={{ ...list, rows }}
        loading={<Loading label="Đang tải danh sách tác vụ..." className="" />}
        empty="Chưa có nhiệm vụ nào"
        loadErrorText="Không thể tải danh sách Task Progress"
        rowClass={({ id }) => (chosen.includes(id) ? 'bg-orange-50' : 'bg-white')}
      />
    </>
  )
}
