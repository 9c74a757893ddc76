/*
 * Provides the forms that create or rename a folder or a tag. Both are thin wrappers that give
 * `NameForm` their texts, and `NameForm` does the checking, saving and reporting. No request is
 * sent from here: the parent passes `onSubmit`, which gets the name and returns a promise for the
 * outcome.
 */
import type { ReactNode } from 'react'
import { FormButtons } from '@/admin/kit/parts'
import { toastReason } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import type { FileFolder, FileTag } from './types'

interface NameFormProps {
  /**
   * Undefined for a new record. Only the name is read, so folders and tags both fit.
   */
  record: { name: string } | undefined
  label: string
  placeholder: string
  requiredMessage: string
  savedMessage: string
  onSubmit: (name: string) => Promise<unknown>
  onCancel: () => void
  /**
   * Extra content between the name field and the buttons; folders use it to show where they are
   * saved.
   */
  children?: ReactNode
}

/** The form of folders and tags, whose only field is the name. */
function NameForm({
  record,
  label,
  placeholder,
  requiredMessage,
  savedMessage,
  onSubmit,
  onCancel,
  children,
}: NameFormProps) {
  const form = useRecordForm({
    initial: { name: record?.name ?? '' },
    // Spaces alone count as empty: "   " is trimmed to "" and gives `requiredMessage`, while a
    // valid name gives false.
    validate: ({ name }) => ({ name: !name.trim() && requiredMessage }),
    // The promise must be returned, so that the form can wait for the request and notice when it
    // fails.
    save: ({ name }) => onSubmit(name),
    onSaved: () => toast.success(savedMessage),
    onRefused: toastReason(),
  })
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField label={label} hasRequiredMark placeholder={placeholder} {...form.field('name')} />
      {children}
      <FormButtons
        form={form}
        save={record ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}

interface FolderFormProps {
  folder: FileFolder | undefined
  /** Id of the parent folder. Empty for the root. */
  currentFolderId: string
  onSubmit: (name: string) => Promise<unknown>
  onCancel: () => void
}

/**
 * `currentFolderId` only selects the text about the parent folder. It is not passed to `onSubmit`,
 * so the parent must add the folder id to the request itself. The remaining props, `onSubmit` and
 * `onCancel`, go to `NameForm` unchanged.
 */
export const FolderForm = ({ folder, currentFolderId, ...actions }: FolderFormProps) => (
  <NameForm
    record={folder}
    label="Tên thư mục"
    placeholder="Nhập tên thư mục"
    requiredMessage="Tên thư mục không được để trống"
    savedMessage={folder ? 'Cập nhật thư mục thành công' : 'Tạo thư mục thành công'}
    {...actions}
  >
    <section className="text-sm">
      <h3 className="font-medium">Thư mục cha</h3>
      <p className="text-slate-600">
        Thư mục sẽ được {folder ? 'cập nhật' : 'tạo'}{' '}
        {currentFolderId ? 'trong thư mục hiện tại bạn đang xem' : 'trong thư mục gốc'}
      </p>
    </section>
  </NameForm>
)

interface FileTagFormProps {
  tag: FileTag | undefined
  onSubmit: (name: string) => Promise<unknown>
  onCancel: () => void
}

/**
 * `record` takes the tag itself, so an existing tag fills in its name and switches the button to
 * updating.
 */
export const FileTagForm = ({ tag, ...actions }: FileTagFormProps) => (
  <NameForm
    record={tag}
    label="Tên tag"
    placeholder="Nhập tên tag"
    requiredMessage="Tên tag không được để trống"
    savedMessage={tag ? 'Cập nhật tag thành công' : 'Tạo tag thành công'}
    {...actions}
  />
)
