import { type ReactNode, useEffect } from 'react'
import { DateField } from '@/admin/kit/DateField'
import { FormButtons, Options } from '@/admin/kit/parts'
import { failureToasts } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { CheckboxField, SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { toast } from '@/ui/toast'
import type { ApiProvider } from '../api-providers/types'
import { toRequestFields, toFormValues, validateApiKey } from './apiKeyValues'
import { ProviderOptions } from './parts'
import type { ApiKeyFields } from './service'
import { API_KEY_TYPES, type ApiKey, QUOTA_RESET_PERIODS } from './types'

interface ApiKeyFormProps {
  apiKey: ApiKey | undefined
  providers: ApiProvider[]
  onSubmit: (fields: ApiKeyFields) => Promise<unknown>
  onCancel: () => void
}

export function ApiKeyForm({ apiKey, providers, onSubmit, onCancel }: ApiKeyFormProps) {
  const form = useRecordForm({
    initial: () => toFormValues(apiKey, providers),
    validate: (values) => validateApiKey(values, apiKey),
    save: (values) => onSubmit(toRequestFields(values, apiKey)),
    onSaved: () => toast.success(apiKey ? 'Cập nhật thành công' : 'Tạo mới thành công'),
    ...failureToasts,
  })

  // If the providers load after the form has opened, preselect the first one then.
  const firstProviderId = providers[0]?.id
  useEffect(() => {
    if (firstProviderId)
      form.setValues((old) => ({
        ...old,
        api_provider_id: old.api_provider_id || `${firstProviderId}`,
      }))
    // oxlint-disable-next-line react/exhaustive-deps -- don't select a provider again after the user clears the field
  }, [firstProviderId])

  // Keep the key's own provider in the list, also when that provider is inactive.
  const ownProvider = apiKey?.api_provider
  const offeredProviders =
    ownProvider && providers.every(({ id }) => id !== ownProvider.id)
      ? [...providers, ownProvider]
      : providers
  const limitProps = { type: 'number', min: 0, placeholder: '0 = không giới hạn' }
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <SelectField
        label="Nhà cung cấp API"
        hasRequiredMark
        disabled={Boolean(apiKey)}
        {...form.field('api_provider_id')}
      >
        <option value="">-- Chọn nhà cung cấp API --</option>
        <ProviderOptions of={offeredProviders} />
      </SelectField>
      <TextField
        label="Tên khóa API"
        hasRequiredMark
        placeholder="Ví dụ: Production Key"
        {...form.field('name')}
      />
      <FieldWithHint
        hint={
          <>
            Thông tin này sẽ được mã hóa và lưu trữ an toàn.
            {apiKey && ' Để trống nếu muốn giữ thông tin xác thực hiện tại.'}
          </>
        }
      >
        <TextArea
          label="Thông tin xác thực"
          hasRequiredMark={!apiKey?.credentials}
          autoComplete="off"
          spellCheck={false}
          style={{ fontFamily: 'monospace' }}
          placeholder="Nhập API key hoặc thông tin xác thực"
          {...form.field('credentials')}
        />
      </FieldWithHint>
      <FieldWithHint hint="Cấu hình tùy chọn dưới dạng JSON.">
        <TextArea
          label="Cấu hình (JSON)"
          rows={5}
          spellCheck={false}
          style={{ fontFamily: 'monospace' }}
          placeholder={'{\n  "region": "us-east-1",\n  "version": "v1"\n}'}
          {...form.field('config')}
        />
      </FieldWithHint>
      <FieldWithHint hint="Để trống nếu không có ngày hết hạn.">
        <DateField label="Ngày hết hạn" {...form.field('expires_at')} />
      </FieldWithHint>
      <Section title="Quản lý Quota & Rate Limiting">
        <FieldWithHint hint="Số request tối đa cho chu kỳ reset.">
          <TextField label="Giới hạn request" {...limitProps} {...form.field('request_limit')} />
        </FieldWithHint>
        <SelectField label="Chu kỳ reset quota" {...form.field('quota_reset_period')}>
          <Options of={QUOTA_RESET_PERIODS} />
        </SelectField>
        <TextField
          label="Rate limit/phút"
          {...limitProps}
          {...form.field('rate_limit_per_minute')}
        />
        <TextField label="Rate limit/giờ" {...limitProps} {...form.field('rate_limit_per_hour')} />
        <TextField label="Rate limit/ngày" {...limitProps} {...form.field('rate_limit_per_day')} />
        <FieldWithHint hint="1-10, số cao hơn = ưu tiên hơn.">
          <TextField
            label="Độ ưu tiên"
            type="number"
            min={1}
            max={10}
            {...form.field('priority')}
          />
        </FieldWithHint>
      </Section>
      <Section title="Loại Key & Chi phí">
        <SelectField label="Loại key" {...form.field('key_type')}>
          <Options of={API_KEY_TYPES} />
        </SelectField>
        <FieldWithHint hint="Để theo dõi chi phí sử dụng.">
          <TextField
            label="Chi phí mỗi request (USD)"
            type="number"
            min={0}
            step={0.0001}
            placeholder="0.0000"
            {...form.field('cost_per_request')}
          />
        </FieldWithHint>
      </Section>
      <CheckboxField label="Đặt làm mặc định" {...form.checkbox('is_default')} />
      <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      <FormButtons
        form={form}
        save={apiKey ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}

const FieldWithHint = ({ hint, children }: { hint: ReactNode; children: ReactNode }) => (
  <div>
    {children}
    <p className="mt-1 text-sm text-slate-600">{hint}</p>
  </div>
)

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <fieldset className="border-t border-line pt-4">
    <legend className="pr-3 font-semibold">{title}</legend>
    <div className="grid gap-4 sm:grid-cols-2">{children}</div>
  </fieldset>
)
