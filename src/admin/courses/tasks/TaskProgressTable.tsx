import { ArrowUpDown, Check, Copy, Pencil, Trash2, X } from 'lucide-react'
import { useState } from 'react'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { formatDate } from '@/admin/kit/formats'
import { useSelection } from '@/admin/kit/useSelection'
import { Button, IconButton } from '@/ui/Button'
import { sortSteps, StepOrder } from './StepOrder'
import { lessonColumn, StepContent, getStepTitle, typeColumn } from './stepParts'
import type { StepPlace } from './service'
import type { TaskProgress } from './types'

interface TaskProgressTableProps {
  tasks: TaskProgress[]
  /** Whether `tasks` are search results. Reordering needs all steps, so it is disabled then. */
  isSearched?: boolean
  onEdit: (step: TaskProgress) => void
  onDelete: (step: TaskProgress) => void
  onDuplicate: (id: number) => void
  onBulkDelete: (ids: number[]) => void
  onReorder: (places: StepPlace[]) => void
}

const sortValues = {
  order: (step: TaskProgress) => step.order,
  name: (step: TaskProgress) => step.name ?? undefined,
  lesson: (step: TaskProgress) => step.lesson?.name,
}
type SortKey = keyof typeof sortValues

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
  const [sort, setSort] = useState<{ key: SortKey; isDescending: boolean }>({
    key: 'order',
    isDescending: false,
  })
  const {
    chosen,
    column: checkboxColumn,
    clear,
  } = useSelection({ rows: tasks, label: getStepTitle })

  if (isOrdering) {
    return (
      <StepOrder
        steps={sortSteps(tasks)}
        onSave={(places) => {
          setIsOrdering(false)
          onReorder(places)
        }}
      />
    )
  }

  const getSortValue = sortValues[sort.key]
  const rows = [...tasks].sort((a, b) => {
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
