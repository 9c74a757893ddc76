import { FileJson, Pencil, Plus, Search, Sparkles, Trash2 } from 'lucide-react'
import { Link } from 'react-router'
import { Button, IconButton, IconLink, buttonClass } from '@/ui/Button'

interface AuthoringButtonsProps {
  onGenerate: () => void
  onImport: () => void
  /** Address of the page that creates a record, or a function that opens the form. */
  create: string | (() => void)
}

/** Buttons that create records with AI, from a JSON file, or by hand. */
export const AuthoringButtons = ({ onGenerate, onImport, create }: AuthoringButtonsProps) => (
  <div className="flex flex-wrap gap-2">
    <Button look="secondary" onClick={onGenerate}>
      <Sparkles aria-hidden className="size-5" /> Gen AI
    </Button>
    <Button look="secondary" onClick={onImport}>
      <FileJson aria-hidden className="size-5" /> Import JSON
    </Button>
    {typeof create === 'string' ? (
      <Link to={create} className={buttonClass()}>
        {createText}
      </Link>
    ) : (
      <Button onClick={create}>{createText}</Button>
    )}
  </div>
)

const createText = (
  <>
    <Plus aria-hidden className="size-5" /> Tạo mới
  </>
)

interface RowButtonsProps {
  viewAt: string
  /** Address of the page that edits the record, or a function that opens the form. */
  edit: string | (() => void)
  onDelete: () => void
}

/** Buttons in a row that view, edit and delete its record. */
export const RowButtons = ({ viewAt, edit, onDelete }: RowButtonsProps) => (
  <>
    <IconLink icon={Search} label="Xem" to={viewAt} />
    {typeof edit === 'string' ? (
      <IconLink icon={Pencil} label="Sửa" to={edit} />
    ) : (
      <IconButton icon={Pencil} label="Sửa" onClick={edit} />
    )}
    <IconButton icon={Trash2} label="Xóa" onClick={onDelete} />
  </>
)
