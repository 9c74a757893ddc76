import { FileJson, Pencil, Plus, Search, Sparkles, Trash2 } from 'lucide-react'
import { Link } from 'react-router'
import { Button, IconButton, IconLink, buttonClass } from '@/ui/Button'

interface AuthoringButtonsProps {
  onGenerate: () => void
  onImport: () => void
  /** The page that creates a record. */
  createAt: string
}

/** The three ways to a new record: written by machine, from a file, by hand. */
export const AuthoringButtons = ({ onGenerate, onImport, createAt }: AuthoringButtonsProps) => (
  <div className="flex flex-wrap gap-2">
    <Button look="secondary" onClick={onGenerate}>
      <Sparkles aria-hidden className="size-5" /> Gen AI
    </Button>
    <Button look="secondary" onClick={onImport}>
      <FileJson aria-hidden className="size-5" /> Import JSON
    </Button>
    <Link to={createAt} className={buttonClass()}>
      <Plus aria-hidden className="size-5" /> Tạo mới
    </Link>
  </div>
)

interface RowButtonsProps {
  viewAt: string
  editAt: string
  onDelete: () => void
}

/** The way from a list to a record's pages. */
export const RowButtons = ({ viewAt, editAt, onDelete }: RowButtonsProps) => (
  <>
    <IconLink icon={Search} label="Xem" to={viewAt} />
    <IconLink icon={Pencil} label="Sửa" to={editAt} />
    <IconButton icon={Trash2} label="Xóa" onClick={onDelete} />
  </>
)
