import { Upload } from 'lucide-react'
import { useState } from 'react'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { serverError } from '@/api/request'
import { DropZone } from '@/ui/DropZone'
import { Form } from '@/ui/Form'
import { type Message, Notice } from '@/ui/Notice'
import { importAdminCourses } from './service'

interface CourseImportFormProps {
  onClose: () => void
  /** Called after a successful import. The form stays open to show the number of imported courses. */
  onImported: () => void
}

export function CourseImportForm({ onClose, onImported }: CourseImportFormProps) {
  const [resultMessage, setOutcome] = useState<Message>()
  const form = useRecordForm({
    initial: { file: null as File | null },
    save({ file }) {
      setOutcome(undefined)
      return importAdminCourses(file!)
    },
    onSaved({ count, data }) {
      const text = `Đã nhập thành công ${count || data?.length || 0} khóa học từ file JSON.`
      setOutcome({ kind: 'success', text })
      onImported()
    },
    onRefused({ failure }) {
      console.error('Import error:', failure)
      const text = serverError(failure) ?? 'Có lỗi xảy ra khi nhập khóa học từ file JSON.'
      setOutcome({ kind: 'error', text })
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
          setOutcome(undefined)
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
      {resultMessage && <Notice kind={resultMessage.kind}>{resultMessage.text}</Notice>}
      <FormButtons
        form={form}
        save={
          <>
            <Upload aria-hidden className="size-5" /> Nhập dữ liệu
          </>
        }
        saving="Đang xử lý..."
        // After a successful import, a second press would import the same courses again.
        disabled={!file || resultMessage?.kind === 'success'}
        onCancel={onClose}
      />
    </Form>
  )
}
