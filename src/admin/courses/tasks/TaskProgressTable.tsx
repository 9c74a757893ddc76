import { ArrowUpDown, Check, Copy, Pencil, Trash2, X } from 'lucide-react'
import { useState } from 'react'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { formatDate } from '@/admin/kit/formats'
import { useSelection } from '@/admin/kit/useSelection'
import { Button, IconButton } from '@/ui/Button'
import { inOrder, StepOrder } from './StepOrder'
import { lessonColumn, StepContent, titleOf, typeColumn } from './stepParts'
import type { StepPlace } from './service'
import type { TaskProgress } from './types'

interface TaskProgressTableProps {
  tasks: TaskProgress[]
  /** Only the matches of a search: their places can't be numbered without the others. */
  isSearched?: boolean
  onEdit: (step: TaskProgress) => void
  onDelete: (step: TaskProgress) => void
  onDuplicate: (id: number) => void
  onBulkDelete: (ids: number[]) => void
  onReorder: (places: StepPlace[]) => void
}

const sortable = {
  order: (step: TaskProgress) => step.order,
  name: (step: TaskProgress) => step.name ?? undefined,
  lesson: (step: TaskProgress) => step.lesson?.name,
}
type SortKey = keyof typeof sortable

export function TaskProgressTable({
  tasks,
  isSearched,
  onEdit,
  onDelete,
  onDuplicate,
  onBulkDelete,
  onReorder,
}: TaskProgressTableProps) {
  const [isOrdering, setIsOrdering] = useState(false)
  const [sort, setSort] = useState<{ key: SortKey; isFalling: boolean }>({
    key: 'order',
    isFalling: false,
  })
  const { chosen, column: boxes, clear } = useSelection({ rows: tasks, label: titleOf })

  if (isOrdering) {
    return (
      <StepOrder
        steps={inOrder(tasks)}
        onSave={(places) => {
          setIsOrdering(false)
          onReorder(places)
        }}
      />
    )
  }

  const valueOf = sortable[sort.key]
  const rows = [...tasks].sort((a, b) => {
    const [x, y] = sort.isFalling ? [valueOf(b), valueOf(a)] : [valueOf(a), valueOf(b)]
    if (x === undefined || y === undefined) return 0
    return x < y ? -1 : Number(x > y)
  })
  const sortBy = (key: SortKey): Column<TaskProgress>['sort'] => ({
    direction: sort.key === key ? (sort.isFalling ? 'descending' : 'ascending') : undefined,
    onSort: () => setSort({ key, isFalling: sort.key === key && !sort.isFalling }),
  })
  const columns: Column<TaskProgress>[] = [
    boxes,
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
          <IconButton icon={Copy} label="Nhân bản" onClick={() => onDuplicate(step.id)} />
          <IconButton icon={Pencil} label="Sửa" onClick={() => onEdit(step)} />
          <IconButton icon={Trash2} label="Xóa" onClick={() => onDelete(step)} />
        </>
      ),
    },
  ]
  return (
    <>
      <div className="mb-3 flex flex-wrap gap-2">
        <Button
          look="secondary"
          disabled={isSearched}
          onClick={() => {
            clear()
            setIsOrdering(true)
          }}
        >
          <ArrowUpDown aria-hidden className="size-5" /> Sắp xếp thứ tự
        </Button>
        {chosen.length > 0 && (
          <Button look="danger" onClick={() => onBulkDelete(chosen)}>
            <Trash2 aria-hidden className="size-5" /> Xóa ({chosen.length})
          </Button>
        )}
      </div>
      <DataTable
        label="Tác vụ"
        columns={columns}
        rows={rows}
        empty="Chưa có nhiệm vụ nào"
        rowClass={({ id }) => (chosen.includes(id) ? 'bg-orange-50' : 'bg-white')}
      />
    </>
  )
}
