/*
 * Edits the data of one file, or uploads a new one: whether `file` is given decides the service
 * call, the texts, the validation and whether a file picker is shown. The field values live in
 * `useRecordForm`, which gets the checks, the request and the follow-up as callbacks. Tags stay
 * plain names while editing, because the service takes names; after a successful save they are
 * turned back into tag records for the parent's list.
 */
import { useRef } from 'react'
import { FormButtons } from '@/admin/kit/parts'
import { toastReason } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { Field, SelectField, TextField } from '@/ui/fields'
import { FileInput } from '@/ui/FileInput'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { type FileFields, updateAdminFile, uploadAdminFile } from './service'
import { TagsField } from './TagsField'
import type { FileTag, StoredFile } from './types'

interface FileFormProps {
  /** The file to edit. Without this prop, the form uploads a new file. */
  file: StoredFile | undefined
  /**
   * Serves twice: as suggestions in `TagsField`, and after saving to find the records that belong
   * to the chosen names.
   */
  tags: FileTag[]
  /** Id of the open folder, into which new files are uploaded. Empty for the root. */
  currentFolderId: string
  /**
   * Gets only the form's values, so neither the id nor the folder of the file is among them.
   */
  onSaved: (fields: Partial<StoredFile>) => void
  onCancel: () => void
}

export function FileForm({ file, tags, currentFolderId, onSaved, onCancel }: FileFormProps) {
  // A ref is enough, because nothing is rendered from it. It outlives renders, so a later pick can
  // be compared with the previous one.
  const lastPickedName = useRef('')
  // Searches and tags also list files of other folders. Saving must not move these files.
  const folder_id = file ? String(file.folder_id ?? '') : currentFolderId
  // `file` starts as null even when editing, where no picker is rendered that could change it.
  const form = useRecordForm({
    initial: {
      file: null as File | null,
      name: file?.name ?? '',
      visibility: file?.visibility ?? 'private',
      tags: file?.tags?.map(({ name }) => name) ?? [],
    },
    // A field without an error yields false. A picked file is demanded only for an upload, and a
    // name made of spaces counts as empty.
    validate: ({ file: pickedFile, name }) => ({
      file: !file && !pickedFile && 'Vui lòng chọn file',
      name: !name.trim() && 'Tên file không được để trống',
    }),
    // The `!` relies on `validate` having refused an upload without a picked file. `folder_id` is
    // added here and not returned, so it never reaches `onSaved`.
    async save({ file: pickedFile, ...values }) {
      const fields: FileFields = { ...values, folder_id }
      await (file ? updateAdminFile(file.id, fields) : uploadAdminFile(pickedFile!, fields))
      return values
    },
    onSaved({ tags: names, ...fields }) {
      toast.success(file ? 'Cập nhật file thành công' : 'Tải file thành công')
      // New tags have no id before they are loaded: use a negative number until then.
      const toTag = (name: string, i: number) =>
        tags.find((tag) => tag.name === name) ?? { id: -i - 1, name }
      // A known name gets its loaded record. If the second and third of three names are new, they
      // get the ids -2 and -3, so they differ from each other.
      onSaved({ ...fields, tags: names.map(toTag) })
    },
    onRefused: toastReason(),
  })

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      {!file && (
        <Field label="File" hasRequiredMark errors={form.errorsOf('file')}>
          {(control) => (
            <FileInput
              {...control}
              onFile={(picked) => {
                form.set('file', picked)
                // After picking a.pdf and changing the name to "Report", picking a.pdf again keeps
                // "Report", while b.pdf replaces it. Clearing the picker leaves the remembered
                // name as it is.
                if (!picked || picked.name === lastPickedName.current) return // keep an edited name
                lastPickedName.current = picked.name
                form.set('name', picked.name)
              }}
            />
          )}
        </Field>
      )}
      <TextField
        label="Tên file"
        hasRequiredMark
        placeholder="Nhập tên file"
        {...form.field('name')}
      />
      <section className="text-sm">
        <h3 className="font-medium">Thư mục</h3>
        <p className="text-slate-600">
          File sẽ được {file ? 'cập nhật' : 'lưu'}{' '}
          {!folder_id
            ? 'vào thư mục gốc'
            : folder_id === currentFolderId
              ? 'vào thư mục hiện tại bạn đang xem'
              : `vào thư mục ${file?.folder?.name ?? 'của nó'}`}
        </p>
      </section>
      <SelectField label="Quyền truy cập" {...form.field('visibility')}>
        <option value="private">Riêng tư</option>
        <option value="public">Công khai</option>
      </SelectField>
      <TagsField
        tags={tags}
        value={form.values.tags}
        onChange={(names) => form.set('tags', names)}
      />
      <FormButtons
        form={form}
        save={file ? 'Cập nhật' : 'Tải lên'}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}
