/*
 * Uploads a chosen SRT file through the shared record form, which holds the file and the clear
 * option as its values. A file passes through chooseFile before it enters the form, and save sends
 * it to the server. Success shows the imported count and calls onImported. This component does not
 * call onClose after saving, so closing is up to the parent's onImported.
 */
import { FormButtons } from '@/admin/kit/parts'
import { toastReason } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { CheckboxField, Field } from '@/ui/fields'
import { FileInput } from '@/ui/FileInput'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { importAdminListeningSubtitlesSrt } from '../service'

/**
 * Either sign is enough, as a browser may report an empty type: "a.SRT" passes by its name alone.
 */
const isSrt = ({ type, name }: File) =>
  type === 'application/x-subrip' || name.toLowerCase().endsWith('.srt')

interface SubtitleSrtImportFormProps {
  exerciseId: number
  onImported: () => void
  onClose: () => void
}

/** Uploads an SRT file, from which the server creates the subtitles. */
export function SubtitleSrtImportForm({
  exerciseId,
  onImported,
  onClose,
}: SubtitleSrtImportFormProps) {
  const form = useRecordForm({
    initial: { file: null as File | null, clearExisting: false },
    // The assertion on file relies on the Import button being disabled while file is null. Keep
    // the two together.
    save: ({ file, clearExisting }) =>
      importAdminListeningSubtitlesSrt(exerciseId, file!, clearExisting),
    onSaved({ statistics }) {
      toast.success(`Import phụ đề thành công! ${statistics?.imported ?? 0} phụ đề đã được import.`)
      onImported()
    },
    onRefused: toastReason('Lỗi khi import phụ đề SRT'),
  })
  const { file } = form.values
  // Null is let through to the form, which empties the value and disables Import again. A file of
  // another kind never reaches the form: the user gets a toast, and false tells the caller that it
  // was refused.
  const chooseFile = (chosen: File | null) => {
    if (!chosen || isSrt(chosen)) return form.set('file', chosen)
    toast.error('Vui lòng chọn file SRT hợp lệ')
    return false
  }
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <div>
        <Field label="Chọn File SRT" hasRequiredMark>
          {(control) => <FileInput {...control} accept=".srt" onFile={chooseFile} />}
        </Field>
        {file && <p className="mt-1 wrap-anywhere text-green-800">✓ {file.name}</p>}
      </div>
      <CheckboxField
        label="Xóa phụ đề hiện có trước khi import"
        {...form.checkbox('clearExisting')}
      />
      <p className="text-sm text-slate-600">
        <b>Lưu ý:</b> Chọn option này nếu bạn muốn xóa tất cả phụ đề cũ trước khi import phụ đề mới
        từ file SRT.
      </p>
      <FormButtons
        form={form}
        save="Import"
        saving="Đang import..."
        disabled={!file}
        onCancel={onClose}
      />
    </Form>
  )
}
