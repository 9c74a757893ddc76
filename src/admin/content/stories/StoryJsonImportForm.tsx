import { joinImportErrors } from '@/api/importErrors'
import { toArray } from '@/api/responses'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { Button } from '@/ui/Button'
import { TextArea } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import { importAdminStories } from './service'

const formatJson = (value: unknown) => JSON.stringify(value, null, 2)

const formatExample = [
  {
    title: 'Tiêu đề câu truyện',
    content_en: 'Nội dung tiếng Anh',
    content_vi: 'Nội dung tiếng Việt',
    level_id: 1,
    is_active: true,
  },
]

const sample = [
  {
    title: 'The Golden Star Fruit Tree',
    content_en: 'Once upon a time, two brothers shared what their parents had left them...',
    content_vi: 'Ngày xửa ngày xưa, có hai anh em chia nhau gia tài cha mẹ để lại...',
    level_id: 1,
    is_active: true,
  },
  {
    title: 'The Hundred-Knot Bamboo',
    content_en: 'Long ago, an honest young man worked for a rich farmer...',
    content_vi: 'Thuở xưa, có một chàng trai thật thà làm thuê cho một phú ông...',
    level_id: 1,
    is_active: true,
  },
]

function getJsonError(text: string) {
  if (!text.trim()) return 'Vui lòng nhập dữ liệu JSON'
  try {
    return !Array.isArray(JSON.parse(text)) && 'Dữ liệu phải là một mảng các câu truyện'
  } catch (failure) {
    console.error('Import error:', failure)
    return 'Dữ liệu JSON không hợp lệ'
  }
}

interface StoryJsonImportFormProps {
  onClose: () => void
  onImported: () => void
}

/** Imports stories from JSON text. The server checks each story, so only some of them may be created. */
export function StoryJsonImportForm({ onClose, onImported }: StoryJsonImportFormProps) {
  const form = useRecordForm({
    initial: { json: '' },
    validate: ({ json }) => ({ json: getJsonError(json) }),
    save: ({ json }) => importAdminStories(JSON.parse(json) as unknown[]),
    onSaved({ imported_count, total_count, ...answer }) {
      const errors = toArray(answer.errors)
      const isNothingImported = errors.length > 0 && !imported_count
      if (!isNothingImported) {
        toast.success(`Đã import thành công ${imported_count}/${total_count} câu truyện`)
      }
      if (errors.length) {
        console.warn('Import errors:', errors)
        toast.warning(`Có ${errors.length} lỗi trong quá trình import`, joinImportErrors(errors))
      }
      if (!isNothingImported) onImported()
    },
    onRefused(_, { errors }) {
      if (!errors) return toast.error('Có lỗi xảy ra khi import dữ liệu')
      const otherErrors = Object.entries(errors).filter(([field]) => field !== 'json')
      return otherErrors.map(([field, texts]) => `${field}: ${texts.join(', ')}`).join('\n')
    },
  })

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <div className="flex justify-end">
        <Button look="quiet" onClick={() => form.set('json', formatJson(sample))}>
          Chèn dữ liệu mẫu
        </Button>
      </div>
      <TextArea
        label="Dữ liệu JSON"
        hasRequiredMark
        rows={12}
        className="[&_textarea]:font-mono"
        placeholder="Nhập dữ liệu JSON của các câu truyện..."
        {...form.field('json')}
      />
      <section className="rounded-xl bg-slate-100 p-4 text-sm">
        <h3 className="font-semibold">Định dạng dữ liệu:</h3>
        <pre className="whitespace-pre-wrap">{formatJson(formatExample)}</pre>
      </section>
      <FormButtons form={form} save="Import" saving="Đang import..." onCancel={onClose} />
    </Form>
  )
}
