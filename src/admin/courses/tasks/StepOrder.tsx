import { ArrowDown, ArrowUp, Save } from 'lucide-react'
import { useRef, useState } from 'react'
import { DataTable } from '@/admin/kit/DataTable'
import { Button, IconButton } from '@/ui/Button'
import { useRestoredFocus } from '@/ui/useRestoredFocus'
import { toSpliced } from '@/ui/toSpliced'
import type { StepPlace } from './service'
import { lessonColumn, StepContent, typeColumn } from './stepParts'
import type { TaskProgress } from './types'

export const sortSteps = (steps: TaskProgress[]) => [...steps].sort((a, b) => a.order - b.order)

interface StepOrderProps {
  steps: TaskProgress[]
  onSave: (places: StepPlace[]) => void
}

/** Reorders the steps of a task and saves all positions at once. */
export function StepOrder({ steps, onSave }: StepOrderProps) {
  const [rows, setRows] = useState(steps)
  const container = useRef<HTMLDivElement>(null)
  useRestoredFocus(container)

  const move = (step: TaskProgress, by: 1 | -1) =>
    setRows((old) => {
      const from = old.indexOf(step)
      return toSpliced(toSpliced(old, from, 1), from + by, 0, step)
    })
  return (
    <div ref={container}>
      <div className="mb-3 flex flex-wrap items-center gap-3">
        <Button onClick={() => onSave(rows.map(({ id }, i) => ({ id, order: i + 1 })))}>
          <Save aria-hidden className="size-5" /> Lưu thứ tự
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
              <>
                <IconButton
                  icon={ArrowUp}
                  label="Di chuyển lên"
                  disabled={step === rows[0]}
                  onClick={() => move(step, -1)}
                />
                <IconButton
                  icon={ArrowDown}
                  label="Di chuyển xuống"
                  disabled={step === rows.at(-1)}
                  onClick={() => move(step, 1)}
                />
              </>
            ),
          },
        ]}
      />
    </div>
  )
}
