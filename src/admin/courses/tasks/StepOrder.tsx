import { LoaderCircle, Save } from 'lucide-react'
import { useRef, useState } from 'react'
import { DataTable } from '@/admin/kit/DataTable'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { useRestoredFocus } from '@/ui/useRestoredFocus'
import { MoveButtons } from '../MoveButtons'
import { moveRow, sortByIds } from '../order'
import type { StepPlace } from './service'
import { lessonColumn, StepContent, typeColumn } from './stepParts'
import type { TaskProgress } from './types'

interface StepOrderProps {
  steps: TaskProgress[]
  onSave: (places: StepPlace[]) => Promise<void>
  onCancel: () => void
}

/** Reorders the steps of a task and saves all positions at once. */
export function StepOrder({ steps, onSave, onCancel }: StepOrderProps) {
  const stepsByOrder = [...steps].sort((a, b) => a.order - b.order)
  /** The steps' ids in the new order, which a reload of the steps doesn't change. */
  const [ids, setIds] = useState(() => stepsByOrder.map(({ id }) => id))
  const rows = sortByIds(stepsByOrder, ids)
  const [save, isSaving] = useAction(() => onSave(rows.map(({ id }, i) => ({ id, order: i + 1 }))))
  const container = useRef<HTMLDivElement>(null)
  useRestoredFocus(container)

  const move = (step: TaskProgress, offset: -1 | 1) =>
    setIds(moveRow(rows, rows.indexOf(step), offset).map(({ id }) => id))
  return (
    <div ref={container}>
      <div className="mb-3 flex flex-wrap items-center gap-3">
        <Button disabled={isSaving} onClick={save}>
          {isSaving ? (
            <LoaderCircle aria-hidden className="size-5 animate-spin" />
          ) : (
            <Save aria-hidden className="size-5" />
          )}
          Lưu thứ tự
        </Button>
        <Button look="secondary" disabled={isSaving} onClick={onCancel}>
          Hủy sắp xếp
        </Button>
        <p className="text-sm text-slate-600">Sử dụng các nút mũi tên để sắp xếp lại thứ tự</p>
      </div>
      <DataTable
        label="Tác vụ"
        rows={rows}
        empty="Chưa có nhiệm vụ nào"
        columns={[
          { header: 'STT', cell: (step) => rows.indexOf(step) + 1 },
          { header: 'Tiêu đề', cell: (step) => <StepContent step={step} /> },
          typeColumn,
          lessonColumn,
          {
            header: 'Thao tác',
            align: 'right',
            cell: (step) => (
              <MoveButtons
                labels={{ up: 'Di chuyển lên', down: 'Di chuyển xuống' }}
                index={rows.indexOf(step)}
                count={rows.length}
                disabled={isSaving}
                onMove={(offset) => move(step, offset)}
              />
            ),
          },
        ]}
      />
    </div>
  )
}
