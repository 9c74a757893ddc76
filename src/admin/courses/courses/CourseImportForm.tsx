import { Upload } from 'lucide-react'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { serverError } from '@/api/request'
import { DropZone } from '@/ui/DropZone'
import { Form } from '@/ui/Form'
import { importAdminCourses } from './service'

interface CourseImportFormProps {
  onClose: () => void
  /** Reloads the list after an import. The form stays open to show the number of imported courses. */
  onImported: () => void
}

export function CourseImportForm({ onClose, onImported }: CourseImportFormProps) {
  const form = useRecordForm({
    initial: { file: null as File | null },
    save: ({ file }) => importAdminCourses(file!),
    onSaved({ count, data }) {
      onImported()
      return `Đã nhập thành công ${count || data?.length || 0} khóa học từ file JSON.`
    },
    onRefused(failure) {
      console.error('Import error:', failure)
      return serverError(failure) ?? 'Có lỗi xảy ra khi nhập khóa học từ file JSON.'
    },
  })
  const { file } = form.values

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <section className="rounded-xl bg-slate-100 p-4 text-sm">
        <h3 className="font-semibold">Định dạng file JSON:</h3>
        <p className="my-1">
          File JSON cần có cấu trúc mảng với các object chứa: name, description, thumbnail,
          is_active
        </p>
        <p className="my-1 wrap-anywhere">
          Ví dụ:{' '}
          <code>
            {
              '[{"name": "Giao tiếp cơ bản", "description": "Khóa học đầu tiên", "is_active": true}]'
            }
          </code>
        </p>
        <a
          href="/sample-courses.json"
          download="sample-courses.json"
          className="inline-flex min-h-8 items-center font-semibold text-link underline"
        >
          📥 Tải xuống file JSON mẫu
        </a>
      </section>
      <DropZone
        label="File JSON"
        file={file}
        onFile={(chosen) => {
          if (!chosen) return
          form.set('file', chosen)
          form.clearResult()
        }}
        accept=".json"
        text={
          <>
            <b>Nhấp để tải lên</b> hoặc kéo thả file
            <br />
            JSON (Tối đa 10MB)
          </>
        }
        button="Chọn file"
        disabled={form.busy}
        labels={['File đã chọn: ', 'Kích thước: ']}
      />
      <FormButtons
        form={form}
        save={
          <>
            <Upload aria-hidden className="size-5" /> Nhập dữ liệu
          </>
        }
        saving="Đang xử lý..."
        // After a successful import, a second press would import the same courses again.
        disabled={!file || Boolean(form.successText)}
        onCancel={onClose}
      />
    </Form>
  )
}
