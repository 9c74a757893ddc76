import { generateContent } from '@/admin/kit/generation'
import { FormButtons } from '@/admin/kit/parts'
import { type AiProvider, AiProviderSelect } from '@/admin/kit/selects'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { LEVEL_OPTIONS } from '@/admin/records/level/options'
import { failureText, serverError } from '@/api/request'
import { ChoiceField } from '@/ui/ChoiceField'
import { TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'

interface AiVocabularyGenerationFormProps {
  onClose: () => void
  /** Called after words were generated. The form stays open to generate more. */
  onSuccess: () => void
}

const Help = ({ children }: { children: string }) => (
  <p className="mt-1 text-sm text-slate-600">{children}</p>
)

export function AiVocabularyGenerationForm({
  onClose,
  onSuccess,
}: AiVocabularyGenerationFormProps) {
  const form = useRecordForm({
    initial: { aiProvider: 'gemini' as AiProvider, level: '', category: '', count: '5' },
    validate: ({ level, category, count }) => ({
      level: !level && 'Vui lòng chọn cấp độ',
      category: !category.trim() && 'Vui lòng nhập danh mục',
      count: !(Number(count) >= 1 && Number(count) <= 50) && 'Số lượng từ vựng phải từ 1 đến 50',
    }),
    save: ({ aiProvider, count, ...request }) =>
      generateContent('vocabularies', aiProvider, {
        ...request,
        count: Math.trunc(Number(count)),
      }),
    onSaved({ vocabularies }) {
      onSuccess()
      return `Đã tạo thành công ${vocabularies?.length ?? 0} từ vựng.`
    },
    onRefused: (failure) =>
      serverError(failure) ?? failureText(failure) ?? 'Có lỗi xảy ra khi tạo từ vựng',
  })
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <fieldset disabled={form.busy} className="space-y-4">
        <p>Sử dụng AI để tạo danh sách từ vựng theo cấp độ và danh mục bạn chọn.</p>
        <AiProviderSelect
          value={form.values.aiProvider}
          onChange={({ target }) => form.set('aiProvider', target.value as AiProvider)}
          helpText="Chọn AI engine để tạo từ vựng"
        />
        <ChoiceField
          label="Cấp độ"
          hasRequiredMark
          placeholder="Chọn cấp độ..."
          options={LEVEL_OPTIONS}
          {...form.field('level')}
        />
        <div>
          <TextField
            label="Danh mục"
            hasRequiredMark
            required
            placeholder="Ví dụ: Thể thao, Ẩm thực, Công nghệ..."
            {...form.field('category')}
          />
          <Help>Nhập tên danh mục để AI tạo từ vựng liên quan đến chủ đề này</Help>
        </div>
        <div>
          <TextField
            label="Số lượng từ vựng"
            hasRequiredMark
            required
            type="number"
            min={1}
            max={50}
            {...form.field('count')}
          />
          <Help>Số lượng từ vựng cần tạo (tối đa 50)</Help>
        </div>
      </fieldset>
      <FormButtons form={form} save="Tạo từ vựng" saving="Đang tạo..." onCancel={onClose} />
    </Form>
  )
}
