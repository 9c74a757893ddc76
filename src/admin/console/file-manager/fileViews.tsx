/*
 * Draws folders and files as cards, or files as a table, without loading or changing anything.
 * Folder cards have fixed buttons that call the parent, whereas both file views ask
 * `renderActions` for the buttons of each file, so the same view can serve browsing and choosing.
 * Cards come as bare list items and need `Cards` or another list around them.
 */
import { File, Folder } from 'lucide-react'
import type { ReactNode } from 'react'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { formatDateTime, formatFileSize } from '@/admin/kit/formats'
import { Badge } from '@/admin/kit/parts'
import { Button } from '@/ui/Button'
import type { FileFolder, StoredFile } from './types'

/**
 * `min-w-0` lets a card become narrower than its content, so that long names wrap instead of
 * widening the grid column.
 */
const cardClass = 'flex min-w-0 flex-col gap-2 rounded-xl border border-line p-3 text-sm'
const iconClass = 'size-6 shrink-0 text-brand-strong'

/**
 * Renders a `ul`, so its children must be `li` elements, as `FolderCard` and `FileCards` produce
 * them.
 */
export const Cards = ({ children }: { children: ReactNode }) => (
  <ul className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">{children}</ul>
)

interface FolderCardProps {
  folder: FileFolder
  /**
   * The callbacks get no folder, so the parent has to bind them to the folder of each card.
   */
  onOpen: () => void
  onEdit: () => void
  onDelete: () => void
}

/**
 * The buttons read the same on every card; their `aria-label` adds the folder name so that screen
 * readers can tell them apart.
 */
export const FolderCard = ({ folder, onOpen, onEdit, onDelete }: FolderCardProps) => (
  <li className={cardClass}>
    <button
      type="button"
      className="flex min-h-10 items-center gap-2 text-left font-semibold hover:underline"
      onClick={onOpen}
    >
      <Folder aria-hidden className={iconClass} />
      <span className="min-w-0 break-words">{folder.name}</span>
    </button>
    <p className="text-slate-600">Cập nhật: {formatDateTime(folder.updated_at)}</p>
    <div className="flex gap-1">
      <Button look="quiet" aria-label={`Sửa ${folder.name}`} onClick={onEdit}>
        Sửa
      </Button>
      <Button look="quiet" aria-label={`Xóa ${folder.name}`} onClick={onDelete}>
        Xóa
      </Button>
    </div>
  </li>
)

interface FilesProps {
  files: StoredFile[]
  /** Renders the buttons of a file. */
  renderActions: (file: StoredFile) => ReactNode
}

/**
 * Returns an array without a wrapper, so its items can share one grid with folder cards. Tags are
 * listed only if there are some: null, undefined and an empty array all leave the paragraph out.
 */
export const FileCards = ({ files, renderActions }: FilesProps) =>
  files.map((file) => (
    <li key={file.id} className={cardClass}>
      <p className="flex min-h-10 items-center gap-2 font-semibold">
        <File aria-hidden className={iconClass} />
        <span className="min-w-0 wrap-anywhere">{file.name}</span>
      </p>
      <p className="text-slate-600">
        {formatFileSize(file.size)} • {formatDateTime(file.updated_at)}
      </p>
      {Boolean(file.tags?.length) && (
        <p className="flex flex-wrap gap-1">
          {file.tags!.map(({ id, name }) => (
            <Badge key={id} tone="blue">
              {name}
            </Badge>
          ))}
        </p>
      )}
      <div className="mt-auto flex">{renderActions(file)}</div>
    </li>
  ))

export function FileTable({ files, renderActions }: FilesProps) {
  // Each `cell` gets the whole file, which is why `renderActions` fits as a cell without a
  // wrapper. A file without a folder is shown as "Root".
  const columns: Column<StoredFile>[] = [
    {
      header: 'Tên',
      cell: ({ name }) => (
        <span className="flex items-center gap-2">
          <File aria-hidden className="size-5 shrink-0 text-brand-strong" />
          <span className="min-w-0 wrap-anywhere">{name}</span>
        </span>
      ),
    },
    { header: 'Thư mục', cell: ({ folder }) => folder?.name ?? 'Root' },
    { header: 'Kích thước', cell: ({ size }) => formatFileSize(size) },
    { header: 'Loại', cell: ({ mime_type }) => mime_type },
    { header: 'Cập nhật', cell: ({ updated_at }) => formatDateTime(updated_at) },
    { header: 'Thao tác', align: 'right', cell: renderActions },
  ]
  return <DataTable label="File" columns={columns} rows={files} empty="Không có file nào" />
}
