import { Pencil, Plus, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { type EditableRows, useOpening } from '@/admin/kit/actions'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { Button, IconButton } from '@/ui/Button'

export interface PartListProps<Part> {
  /** What the parts are called, inside a sentence. */
  what: string
  /** Buttons beside the one that adds a part. */
  tools?: ReactNode
  columns: Column<Part>[]
  parts: Part[]
  rows: EditableRows<Part>
  remove: (id: number) => Promise<unknown>
  /** Gets the text that takes the page's place. */
  onFailure: (text: string) => void
  /** The form of a part, or of a new one. */
  form: (props: {
    part: Part | undefined
    onSuccess: (saved: Part) => void
    onCancel: () => void
  }) => ReactNode
}

/** What a conversation consists of, with all that is done to one part of it. */
export function PartList<Part extends { id: number }>({
  what,
  tools,
  columns,
  parts,
  rows,
  remove,
  onFailure,
  form,
}: PartListProps<Part>) {
  const [editing, edit] = useOpening<Part | undefined>()
  const [deleting, askToDelete] = useOpening<Part>()
  const actions: Column<Part> = {
    header: 'Thao tác',
    cell: (part) => (
      <div className="flex">
        <IconButton icon={Pencil} label="Sửa" onClick={() => edit(part)} />
        <IconButton icon={Trash2} label="Xóa" onClick={() => askToDelete(part)} />
      </div>
    ),
  }
  return (
    <>
      <div className="mb-3 flex flex-wrap items-center justify-between gap-3">
        <h2 className="text-lg font-semibold">Danh sách {what}</h2>
        <div className="flex flex-wrap gap-2">
          {tools}
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Thêm {what}
          </Button>
        </div>
      </div>
      <DataTable
        label={`Danh sách ${what}`}
        columns={[...columns, actions]}
        rows={parts}
        empty={`Không có ${what} nào`}
      />
      <EditDialog
        opening={editing}
        rows={rows}
        title={(part) => (part ? `Chỉnh sửa ${what}` : `Tạo ${what} mới`)}
      >
        {({ record, onSaved, close }) =>
          form({ part: record, onSuccess: onSaved, onCancel: close })
        }
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        rows={rows}
        title={`Xác nhận xóa ${what}`}
        message={() => `Bạn có chắc muốn xóa ${what} này?`}
        remove={({ id }) =>
          remove(id).catch((failure: unknown) => {
            onFailure(`Không thể xóa ${what}. Vui lòng thử lại sau.`)
            throw failure
          })
        }
        closesAnyway
      />
    </>
  )
}
