import { Upload } from 'lucide-react'
import { useState } from 'react'
import { serverError } from '@/api/request'
import { useAction } from '@/ui/action'
import { Button } from '@/ui/Button'
import { DropZone } from '@/ui/DropZone'
import { type Message, Notice } from '@/ui/Notice'
import { importAdminCourses } from './service'

interface CourseImportFormProps {
  onClose: () => void
  /** Courses came in. The form stays, to say how many. */
  onImported: () => void
}

export function CourseImportForm({ onClose, onImported }: CourseImportFormProps) {
  const [file, setFile] = useState<File | null>(null)
  const [outcome, setOutcome] = useState<Message>()

  const [run, busy] = useAction(async () => {
    setOutcome(undefined)
    try {
      const { count, data } = await importAdminCourses(file!)
      const text = `Đã nhập thành công ${count || data?.length || 0} khóa học từ file JSON.`
      setOutcome({ kind: 'success', text })
    } catch (failure) {
      console.error('Import error:', failure)
      const text = serverError(failure) ?? 'Có lỗi xảy ra khi nhập khóa học từ file JSON.'
      return setOutcome({ kind: 'error', text })
    }
    onImported()
  })

  return (
    <div className="space-y-4">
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
          setFile(chosen)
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
        disabled={busy}
        labels={['File đã chọn: ', 'Kích thước: ']}
      />
      {outcome && <Notice kind={outcome.kind}>{outcome.text}</Notice>}
      <div className="flex flex-wrap justify-end gap-3">
        <Button look="secondary" disabled={busy} onClick={onClose}>
          Hủy
        </Button>
        {/* A second press after the success would import everything again. */}
        <Button disabled={!file || busy || outcome?.kind === 'success'} onClick={run}>
          <Upload aria-hidden className="size-5" /> {busy ? 'Đang xử lý...' : 'Nhập dữ liệu'}
        </Button>
      </div>
    </div>
  )
}
