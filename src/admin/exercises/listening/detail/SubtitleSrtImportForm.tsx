import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { serverMessage } from '@/api/request'
import { CheckboxField, Field } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { importAdminListeningSubtitlesSrt } from '../service'

const isSrt = ({ type, name }: File) =>
  type === 'application/x-subrip' || name.toLowerCase().endsWith('.srt')

interface SubtitleSrtImportFormProps {
  exerciseId: number
  onImported: () => Promise<void>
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
    save: ({ file, clearExisting }) =>
      importAdminListeningSubtitlesSrt(exerciseId, file!, clearExisting),
    onSaved({ statistics }) {
      toast.success(`Import phụ đề thành công! ${statistics?.imported ?? 0} phụ đề đã được import.`)
      return onImported()
    },
    onRefused: ({ failure }) => toast.error(serverMessage(failure) ?? 'Lỗi khi import phụ đề SRT'),
  })
  const { file } = form.values
  const chooseFile = (chosen?: File) => {
    if (!chosen) return
    if (isSrt(chosen)) form.set('file', chosen)
    else toast.error('Vui lòng chọn file SRT hợp lệ')
  }
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <div>
        <Field label="Chọn File SRT" hasRequiredMark>
          {(control) => (
            <input
              {...control}
              type="file"
              accept=".srt"
              onChange={({ target }) => chooseFile(target.files?.[0])}
            />
          )}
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
