/*
 * Renders the two lists beside the files: the folder tree and the tags. Both get their records and
 * the current selection from the parent and report clicks back, so neither keeps a selection of
 * its own. `TagList` also creates, renames and deletes tags: a button opens a dialog, the dialog
 * calls the service, and `list` is handed to the dialogs as the list to work on.
 */
import { Folder, FolderOpen, Pencil, Plus, Tag, Trash2 } from 'lucide-react'
import type { EditableList } from '@/admin/kit/editableList'
import { useOpening } from '@/admin/kit/opening'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { Button, IconButton } from '@/ui/Button'
import { toast } from '@/ui/toast'
import { FileTagForm } from './nameForms'
import { createAdminFileTag, deleteAdminFileTag, updateAdminFileTag } from './service'
import type { FileFolder, FileTag } from './types'

/**
 * Shared by folder and tag entries. The highlight follows the ARIA attributes, `aria-current` for
 * folders and `aria-pressed` for tags, so removing an attribute also removes the highlight.
 */
const entryClass =
  'flex min-h-10 min-w-0 grow items-center gap-2 rounded-lg px-2 text-left text-sm hover:bg-slate-100 aria-[current]:bg-orange-100 aria-[current]:font-semibold aria-pressed:bg-orange-100 aria-pressed:font-semibold'

/**
 * The root entry is not counted: level 1 holds the folders in the root, level 2 their subfolders.
 */
const shownFolderLevels = 2

interface FolderTreeProps {
  folders: FileFolder[]
  /** Id of the open folder. Empty for the root. */
  current: string
  onOpen: (id: string) => void
}

/** Shows the root folder and the folders below it, down to level `shownFolderLevels`. */
export function FolderTree({ folders, current, onOpen }: FolderTreeProps) {
  // Takes the id as text to compare it strictly with `current`. Numeric ids must therefore go
  // through `String` first, or no folder would show as open.
  const renderEntry = (id: string, name: string) => {
    const isCurrent = id === current
    const Icon = isCurrent ? FolderOpen : Folder
    return (
      <button
        type="button"
        aria-current={isCurrent ? 'page' : undefined}
        className={`${entryClass} w-full`}
        onClick={() => onOpen(id)}
      >
        <Icon aria-hidden className="size-4 shrink-0 text-brand-strong" />
        <span className="min-w-0 break-words">{name}</span>
      </button>
    )
  }
  // Without an argument, finds the top folders, whose `parent_id` is null or absent. With folder
  // 5, finds those whose `parent_id` is 5.
  const getSubfolders = (parent?: FileFolder) =>
    folders.filter(({ parent_id }) => (parent ? parent_id === parent.id : !parent_id))
  // Calls itself for the subfolders. It starts at level 1, where 1 < 2 renders the children at
  // level 2; there 2 < 2 fails and the recursion ends. An empty list yields false, so no empty
  // `ul` appears.
  const renderList = (siblings: FileFolder[], level: number) =>
    siblings.length > 0 && (
      <ul className="ml-4">
        {siblings.map((folder) => (
          <li key={folder.id}>
            {renderEntry(String(folder.id), folder.name)}
            {level < shownFolderLevels && renderList(getSubfolders(folder), level + 1)}
          </li>
        ))}
      </ul>
    )
  return (
    <nav aria-labelledby="folder-tree">
      <h2 id="folder-tree" className="mb-2 font-semibold">
        Thư mục
      </h2>
      {renderEntry('', 'Thư mục gốc')}
      {renderList(getSubfolders(), 1)}
    </nav>
  )
}

interface TagListProps {
  tags: FileTag[]
  /**
   * Id of the tag whose files are shown, or undefined if no tag is selected.
   */
  selected: number | undefined
  onToggle: (tag: FileTag) => void
  list: EditableList<FileTag>
}

export function TagList({ tags, selected, onToggle, list }: TagListProps) {
  // Undefined is a valid record here: it opens the dialog for a new tag, while a tag opens it for
  // editing.
  const [editing, edit] = useOpening<FileTag | undefined>()
  const [deleting, askToDelete] = useOpening<FileTag>()
  // The buttons are made transparent rather than removed, so the keyboard can still reach them,
  // and focus in the row reveals them. Touch screens have no hover, so there they stay visible.
  const hiddenClass =
    'opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 pointer-coarse:opacity-100'
  return (
    <section aria-labelledby="file-tags">
      <h2 id="file-tags" className="mb-2 font-semibold">
        Tags
      </h2>
      <ul>
        {tags.map((tag) => (
          <li key={tag.id} className="group flex items-center">
            <button
              type="button"
              aria-pressed={tag.id === selected}
              className={entryClass}
              onClick={() => onToggle(tag)}
            >
              <Tag
                aria-hidden
                className="size-4 shrink-0"
                style={{ color: tag.color || '#3B82F6' }}
              />
              <span className="min-w-0 break-words">{tag.name}</span>
            </button>
            <IconButton
              icon={Pencil}
              iconClass="size-4"
              label={`Sửa tag ${tag.name}`}
              title="Sửa tag"
              className={hiddenClass}
              onClick={() => edit(tag)}
            />
            <IconButton
              icon={Trash2}
              iconClass="size-4"
              label={`Xóa tag ${tag.name}`}
              title="Xóa tag"
              className={hiddenClass}
              onClick={() => askToDelete(tag)}
            />
          </li>
        ))}
      </ul>
      <Button look="quiet" className="text-sm" onClick={() => edit(undefined)}>
        <Plus aria-hidden className="size-4" /> Thêm tag mới
      </Button>

      <EditDialog
        opening={editing}
        list={list}
        title={(tag) => (tag ? 'Chỉnh sửa tag' : 'Thêm tag mới')}
      >
        {({ record: tag, close, onSaved }) => (
          <FileTagForm
            tag={tag}
            onCancel={close}
            onSubmit={async (name) => {
              // `onSaved` runs only after the request has succeeded. A failure rejects this
              // promise, which `FileTagForm` passes on to its form.
              await (tag ? updateAdminFileTag(tag.id, { name }) : createAdminFileTag({ name }))
              onSaved({ name })
            }}
          />
        )}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={list}
        title="Xóa tag"
        message={({ name }) => `Bạn có chắc chắn muốn xóa tag "${name}"?`}
        remove={({ id }) => deleteAdminFileTag(id)}
        errorText="Không thể xóa tag"
        onDeleted={(tag) => {
          toast.success('Xóa tag thành công')
          // Toggling the selected tag deselects it. Without this, the view would stay filtered by
          // a tag that no longer exists.
          if (tag.id === selected) onToggle(tag)
        }}
      />
    </section>
  )
}
