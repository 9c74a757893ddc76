import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { DropZone } from '@/ui/DropZone'
import { Form } from '@/ui/Form'
import { importAdminTaskProgresses } from './service'

interface TaskProgressImportFormProps {
  taskId: string
  onClose: () => void
  onImported: () => void
}

export function TaskProgressImportForm({
  taskId,
  onClose,
  onImported,
}: TaskProgressImportFormProps) {
  const form = useRecordForm({
    initial: { file: null as File | null },
    save: ({ file }) => importAdminTaskProgresses(taskId, file),
    onSaved: onImported,
    onRefused(failure) {
      console.error('Error importing task:', failure)
      return 'Không thể import tác vụ'
    },
  })
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <DropZone
        label="File Json"
        file={form.values.file}
        onFile={(file) => form.set('file', file)}
        accept="application/json"
        text="Kéo thả file JSON vào đây hoặc"
        button="Chọn file"
        disabled={form.busy}
      />
      <FormButtons onCancel={onClose} save="Import" form={form} />
    </Form>
  )
}
