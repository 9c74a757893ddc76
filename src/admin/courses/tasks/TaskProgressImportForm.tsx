import { useState } from 'react'
import { FormButtons } from '@/admin/kit/parts'
import { useAction } from '@/ui/action'
import { DropZone } from '@/ui/DropZone'
import { Form } from '@/ui/Form'
import { importAdminTaskProgresses } from './service'

interface TaskProgressImportFormProps {
  taskId: string
  onClose: () => void
  onImported: () => void
  onFailure: (failure: unknown) => void
}

export function TaskProgressImportForm({
  taskId,
  onClose,
  onImported,
  onFailure,
}: TaskProgressImportFormProps) {
  const [file, setFile] = useState<File | null>(null)
  const [run, busy] = useAction(async () => {
    try {
      await importAdminTaskProgresses(taskId, file)
    } catch (failure) {
      return onFailure(failure)
    }
    onImported()
  })
  return (
    <Form onSubmit={run} className="space-y-4">
      <DropZone
        label="File Json"
        file={file}
        onFile={setFile}
        accept="application/json"
        text="Kéo thả file JSON vào đây hoặc"
        button="Chọn file"
        disabled={busy}
      />
      <FormButtons onCancel={onClose} save="Import" form={{ busy: busy }} />
    </Form>
  )
}
