import type { ReactNode } from 'react'
import { findThousandsSeparator } from '@/admin/kit/checks'
import { FormButtons, Options } from '@/admin/kit/parts'
import { failureToasts } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { Data } from '@/api/responses'
import { CheckboxField, SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { makeSlug } from '../slug'
import { TextList } from './TextList'
import type { PricePlan, PricePlanFields } from './types'

const currencies = [
  { value: 'VND', label: 'VND (Việt Nam Đồng)' },
  { value: 'USD', label: 'USD (US Dollar)' },
  { value: 'EUR', label: 'EUR (Euro)' },
]
const durations = [
  { value: 'days', label: 'Ngày' },
  { value: 'months', label: 'Tháng' },
  { value: 'years', label: 'Năm' },
]
/** Names of icon classes, which other clients use when they show plans to learners. */
const icons = 'star crown gem fire bolt rocket trophy medal award diamond'
  .split(' ')
  .map((name) => ({ value: `fas fa-${name}`, label: `fas fa-${name}` }))

/** For prices in VND. For those in other currencies, the browser checks the decimals. */
const findDecimalsProblem = (price: string) =>
  findThousandsSeparator(price) ||
  (Number(price) !== Number(Number(price).toFixed(2)) &&
    'Giá chỉ có thể có tối đa hai chữ số thập phân')

interface AdminPricePlanFormProps {
  pricePlan: PricePlan | undefined
  onSubmit: (plan: PricePlanFields) => Promise<Data<PricePlan>>
  onSaved: (response: Data<PricePlan>) => void
  onCancel: () => void
}

const Section = ({ title, children }: { title: string; children: ReactNode }) => (
  <section className="space-y-4">
    <h3 className="font-semibold">{title}</h3>
    {children}
  </section>
)

export function AdminPricePlanForm({
  pricePlan: plan,
  onSubmit,
  onSaved,
  onCancel,
}: AdminPricePlanFormProps) {
  const form = useRecordForm({
    initial: {
      name: plan?.name ?? '',
      slug: plan?.slug ?? '',
      description: plan?.description ?? '',
      price: String(plan?.price ?? ''),
      currency: plan?.currency || 'VND',
      sort_order: String(plan?.sort_order || 1),
      duration_days: String(plan?.duration_days || ''),
      duration_type: plan?.duration_type || 'days',
      features: plan?.features ?? [],
      limitations: plan?.limitations ?? [],
      color: plan?.color || '#007bff',
      icon: plan?.icon || 'fas fa-star',
      is_popular: plan?.is_popular ?? false,
      is_active: plan?.is_active ?? true,
    },
    validate: ({ name, price, currency, duration_days, duration_type, sort_order }) => ({
      name: !name.trim() && 'Tên gói không được để trống',
      price:
        (currency === 'VND' && findDecimalsProblem(price)) ||
        (!(price !== '' && Number(price) >= 0) && 'Giá phải là số dương'),
      currency: !currency.trim() && 'Đơn vị tiền tệ không được để trống',
      duration_days: duration_days !== '' && Number(duration_days) < 1 && 'Thời hạn phải lớn hơn 0',
      duration_type: !duration_type && 'Loại thời hạn không được để trống',
      sort_order: Number(sort_order) < 0 && 'Thứ tự sắp xếp không được âm',
    }),
    save: ({ features, limitations, ...values }) =>
      onSubmit({
        ...values,
        price: Number(values.price) || 0,
        // The position 0 becomes 1 on purpose.
        sort_order: Number.parseInt(values.sort_order, 10) || 1,
        duration_days: Number.parseInt(values.duration_days, 10) || null,
        features: features.length ? features : null,
        limitations: limitations.length ? limitations : null,
      }),
    onSaved,
    ...failureToasts,
  })
  const name = form.field('name')
  const hint = 'mt-1 text-sm text-slate-600'
  return (
    <Form onSubmit={form.submit} className="space-y-6">
      <Section title="Thông tin cơ bản">
        <TextField
          label="Tên gói"
          hasRequiredMark
          placeholder="Ví dụ: Gói Premium"
          {...name}
          onChange={(text) => {
            name.onChange(text)
            if (!plan) form.set('slug', makeSlug(text, { trimsHyphens: true }))
          }}
        />
        <div>
          <TextField label="Slug" placeholder="goi-premium" {...form.field('slug')} />
          <p className={hint}>URL-friendly version của tên gói</p>
        </div>
        <TextArea
          label="Mô tả"
          placeholder="Mô tả chi tiết về gói học..."
          {...form.field('description')}
        />
      </Section>
      <Section title="Thông tin giá">
        <div className="grid gap-4 sm:grid-cols-3">
          <TextField
            label="Giá"
            hasRequiredMark
            type="number"
            inputMode="decimal"
            min={0}
            // With a step of 0.01, the browser would refuse "1.125" first, and suggest 1.12 and 1.13.
            step={form.values.currency === 'VND' ? 'any' : 0.01}
            placeholder="199000"
            {...form.field('price')}
          />
          <SelectField label="Đơn vị tiền tệ" hasRequiredMark {...form.field('currency')}>
            <Options of={currencies} />
          </SelectField>
          <TextField
            label="Thứ tự sắp xếp"
            type="number"
            inputMode="numeric"
            min={0}
            step={1}
            {...form.field('sort_order')}
          />
        </div>
      </Section>
      <Section title="Thời hạn">
        <div className="grid gap-4 sm:grid-cols-2">
          <div>
            <TextField
              label="Số lượng"
              type="number"
              inputMode="numeric"
              min={1}
              step={1}
              placeholder="30"
              {...form.field('duration_days')}
            />
            <p className={hint}>Để trống nếu không giới hạn thời gian</p>
          </div>
          <SelectField label="Đơn vị thời gian" hasRequiredMark {...form.field('duration_type')}>
            <Options of={durations} />
          </SelectField>
        </div>
      </Section>
      <TextList
        label="Tính năng"
        placeholder="Thêm tính năng mới..."
        texts={form.values.features}
        onChange={(features) => form.set('features', features)}
      />
      <TextList
        label="Giới hạn"
        placeholder="Thêm giới hạn mới..."
        texts={form.values.limitations}
        onChange={(limitations) => form.set('limitations', limitations)}
      />
      <Section title="Tùy chọn hiển thị">
        <div className="grid gap-4 sm:grid-cols-2">
          <TextField label="Màu sắc" type="color" {...form.field('color')} />
          <SelectField label="Icon" {...form.field('icon')}>
            <Options of={icons} />
          </SelectField>
        </div>
        <CheckboxField label="Gói phổ biến" {...form.checkbox('is_popular')} />
        <CheckboxField label="Kích hoạt" {...form.checkbox('is_active')} />
      </Section>
      <FormButtons
        form={form}
        save={plan ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}
