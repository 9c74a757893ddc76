import { Pencil, Plus, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import type { EditableList } from '@/admin/kit/editableList'
import { useOpening } from '@/admin/kit/opening'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { Button, IconButton } from '@/ui/Button'
import { toast } from '@/ui/toast'

export interface PartListProps<Part> {
  /** Name of the record type in lower case, for the texts: "tin nhắn" (message) or "gợi ý" (hint). */
  partName: string
  /** Buttons beside "Thêm". */
  tools?: ReactNode
  columns: Column<Part>[]
  parts: Part[]
  list: EditableList<Part>
  remove: (id: number) => Promise<unknown>
  /** `showError` of `usePageFailure`. */
  showError: (text: string, failedChange?: unknown) => void
  /** Renders the form for a part, or for a new one if `part` is undefined. */
  renderForm: (props: {
    part: Part | undefined
    onSuccess: (saved: Part) => void
    onCancel: () => void
  }) => ReactNode
}

/** Lists the messages or hints of a conversation, with dialogs to add, edit and delete them. */
export function PartList<Part extends { id: number }>({
  partName,
  tools,
  columns,
  parts,
  list,
  remove,
  showError,
  renderForm,
}: PartListProps<Part>) {
  const [editing, edit] = useOpening<Part | undefined>()
  const [deleting, openDeleteDialog] = useOpening<Part>()
  const actions: Column<Part> = {
    header: 'Thao tác',
    align: 'right',
    cell: (part) => (
      <div className="flex">
        <IconButton icon={Pencil} label="Sửa" onClick={() => edit(part)} />
        <IconButton icon={Trash2} label="Xóa" onClick={() => openDeleteDialog(part)} />
      </div>
    ),
  }
  return (
    <>
      <div className="mb-3 flex flex-wrap items-center justify-between gap-3">
        <h2 className="text-lg font-semibold">Danh sách {partName}</h2>
        <div className="flex flex-wrap gap-2">
          {tools}
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Thêm {partName}
          </Button>
        </div>
      </div>
      <DataTable
        label={`Danh sách ${partName}`}
        columns={[...columns, actions]}
        rows={parts}
        empty={`Không có ${partName} nào`}
      />
      <EditDialog
        opening={editing}
        list={list}
        title={(part) => (part ? `Chỉnh sửa ${partName}` : `Tạo ${partName} mới`)}
      >
        {({ record, onSaved, close }) =>
          renderForm({
            part: record,
            onSuccess(saved) {
              if (!record) toast.success(`Đã thêm ${partName}`) // the new row can be out of view
              onSaved(saved)
            },
            onCancel: close,
          })
        }
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={list}
        title={`Xác nhận xóa ${partName}`}
        message={() => `Bạn có chắc muốn xóa ${partName} này?`}
        remove={({ id }) => remove(id)}
        errorText={`Không thể xóa ${partName}. Vui lòng thử lại sau.`}
        showError={showError}
        closesAnyway
      />
    </>
  )
}
