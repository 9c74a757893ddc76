import { FileJson, Pencil, Plus, Search, Sparkles, Trash2 } from 'lucide-react'
import { Link } from 'react-router'
import { Button, IconButton, IconLink, buttonClass } from '@/ui/Button'

interface AuthoringButtonsProps {
  onGenerate: () => void
  onImport: () => void
  /** The page that creates a record, or what opens the form for it. */
  create: string | (() => void)
}

/** The three ways to a new record: written by machine, from a file, by hand. */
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
  /** The page with the record's form, or what opens that. */
  edit: string | (() => void)
  onDelete: () => void
}

/** What a list does with one of its records. */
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
