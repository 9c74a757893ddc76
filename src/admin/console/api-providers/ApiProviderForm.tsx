/*
 * Renders the fields of an API provider, checks them and hands them to the caller's `onSubmit`,
 * which does the actual saving. Whether a provider was passed decides the initial values, the
 * button text and the success message, while the checks are the same for adding and editing.
 */
import { FormButtons, Options } from '@/admin/kit/parts'
import { failureToasts } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { CheckboxField, SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import type { ApiProviderFields } from './service'
import { API_PROVIDER_CATEGORIES, type ApiProvider } from './types'

interface ApiProviderFormProps {
  provider: ApiProvider | undefined
  onSubmit: (fields: ApiProviderFields) => Promise<unknown>
  onCancel: () => void
}

const isAddress = (text: string) => /^https?:\/\/.+\..+/.test(text)

export function ApiProviderForm({ provider, onSubmit, onCancel }: ApiProviderFormProps) {
  // Nullable fields become empty strings for the text inputs. `??` keeps a stored `false` for
  // `is_active`, and only a missing or `null` value counts as active.
  const form = useRecordForm({
    initial: {
      name: provider?.name ?? '',
      category: provider?.category ?? '',
      description: provider?.description ?? '',
      website_url: provider?.website_url ?? '',
      documentation_url: provider?.documentation_url ?? '',
      is_active: provider?.is_active ?? true,
    },
    // A falsy result means that the field is valid. The name is trimmed just for the check, so a
    // name of two spaces is refused. The addresses are optional: an empty one ends the condition
    // before `isAddress` is asked.
    validate: ({ name, category, website_url, documentation_url }) => ({
      name: !name.trim() && 'Tên không được để trống',
      category: !category && 'Danh mục không được để trống',
      website_url: website_url && !isAddress(website_url) && 'URL website không hợp lệ',
      documentation_url:
        documentation_url && !isAddress(documentation_url) && 'URL tài liệu không hợp lệ',
    }),
    save: onSubmit,
    onSaved: () => toast.success(provider ? 'Cập nhật thành công' : 'Tạo mới thành công'),
    ...failureToasts,
  })

  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField
        label="Tên nhà cung cấp API"
        hasRequiredMark
        placeholder="Ví dụ: Google Cloud Text-to-Speech"
        {...form.field('name')}
      />
      <SelectField label="Danh mục" hasRequiredMark {...form.field('category')}>
        <option value="">-- Chọn danh mục --</option>
        <Options of={API_PROVIDER_CATEGORIES} />
      </SelectField>
      <TextArea
        label="Mô tả"
        placeholder="Mô tả về nhà cung cấp API này"
        {...form.field('description')}
      />
      <TextField
        label="Website URL"
        type="url"
        placeholder="https://example.com"
        {...form.field('website_url')}
      />
      <TextField
        label="URL tài liệu"
        type="url"
        placeholder="https://docs.example.com"
        {...form.field('documentation_url')}
      />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <FormButtons
        form={form}
        save={provider ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}
