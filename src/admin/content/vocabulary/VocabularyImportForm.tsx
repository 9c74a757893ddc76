import { Upload } from 'lucide-react'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { serverError } from '@/api/request'
import { DropZone } from '@/ui/DropZone'
import { RadioGroup } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { type ImportType, importAdminVocabularies } from './service'

const fields =
  'word, word_type, definition, definition_vn, ipa, example, example_vn, level, category_id'

const fileTypes = {
  excel: {
    label: 'Excel (.xlsx, .xls)',
    accept: '.xlsx,.xls,.csv',
    extensions: 'XLSX, XLS, CSV',
    fileNamePattern: /\.(xlsx?|csv)$/i,
    format: (
      <>
        <h3 className="font-semibold">Định dạng file Excel:</h3>
        <p>File Excel cần có các cột: {fields}</p>
        <p>Hỗ trợ: .xlsx, .xls, .csv</p>
      </>
    ),
  },
  json: {
    label: 'JSON (.json)',
    accept: '.json',
    extensions: 'JSON',
    fileNamePattern: /\.json$/i,
    format: (
      <>
        <h3 className="font-semibold">Định dạng file JSON:</h3>
        <p>File JSON cần có cấu trúc mảng với các object chứa: {fields}</p>
        <p>
          Ví dụ: {'[{"word": "hello", "word_type": "noun", "definition": "greeting", ...}, ...]'}
        </p>
        <a
          href="/sample-vocabulary.json"
          download="sample-vocabulary.json"
          className="inline-flex min-h-8 items-center font-semibold text-link underline"
        >
          📥 Tải xuống file JSON mẫu
        </a>
      </>
    ),
  },
}
const typeNames = ['excel', 'json'] as const

interface VocabularyImportFormProps {
  onClose: () => void
  /** Called after an import. The form stays open to import more. */
  onImported: () => void
}

export function VocabularyImportForm({ onClose, onImported }: VocabularyImportFormProps) {
  const form = useRecordForm({
    initial: { type: 'excel' as ImportType, file: null as File | null },
    save: ({ type, file }) => importAdminVocabularies(type, file!),
    onSaved({ count }) {
      // Clear the file, so that a second press can't import the same words again.
      form.set('file', null)
      onImported()
      return `Đã nhập thành công ${count ?? 0} ${source}`
    },
    onRefused: (failure) => serverError(failure) ?? `Có lỗi xảy ra khi nhập ${source}`,
  })
  const { type, file } = form.values
  const source: string = `từ vựng từ file ${type.toUpperCase()}.`
  const chooseFile = (chosen: File | null, chosenType: ImportType) => {
    form.set('type', chosenType)
    form.set('file', chosen)
    form.clearResult()
  }
  const { format, accept, extensions } = fileTypes[type]
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <RadioGroup
        label="Chọn loại file:"
        value={type}
        options={typeNames.map((name) => ({ value: name, label: fileTypes[name].label }))}
        disabled={form.busy}
        onChange={(name) => chooseFile(null, name)}
      />
      <section className="space-y-1 rounded-xl bg-slate-100 p-4 text-sm wrap-anywhere">
        {format}
      </section>
      <DropZone
        label="File từ vựng"
        file={file}
        onFile={(chosen) => {
          if (!chosen) return
          chooseFile(
            chosen,
            typeNames.find((name) => fileTypes[name].fileNamePattern.test(chosen.name)) ?? type,
          )
        }}
        accept={accept}
        text={
          <>
            <b>Nhấp để tải lên</b> hoặc kéo thả file
            <br />
            {extensions} (Tối đa 10MB)
          </>
        }
        button="Chọn file"
        disabled={form.busy}
        labels={['File đã chọn: ', 'Kích thước: ']}
      >
        <br />
        Loại file: {type.toUpperCase()}
      </DropZone>
      <FormButtons
        form={form}
        save={
          <>
            <Upload aria-hidden className="size-5" /> Nhập dữ liệu
          </>
        }
        saving="Đang xử lý..."
        disabled={!file}
        onCancel={onClose}
      />
    </Form>
  )
}
