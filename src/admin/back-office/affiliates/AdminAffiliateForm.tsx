/*
 * Edits an affiliate link or creates a new one, depending on whether a record is passed in. The
 * fields hold text while the admin types, validation works on that text, and only on saving are
 * the position and the expiry date converted for the server. The saved record from the response
 * then goes to the parent through its callback, after a success message.
 */
import { useState } from 'react'
import { DateField } from '@/admin/kit/DateField'
import { toDateInput } from '@/admin/kit/formats'
import { FormButtons } from '@/admin/kit/parts'
import { toastReason } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { CheckboxField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { isWebAddress } from '@/ui/SafeLink'
import { toast } from '@/ui/toast'
import { OptionalPicture } from './OptionalPicture'
import { createAdminAffiliate, updateAdminAffiliate } from './service'
import type { AffiliateLink } from './types'

interface AdminAffiliateFormProps {
  /**
   * Undefined means a new link: the fields start empty and saving creates a record.
   */
  affiliate: AffiliateLink | undefined
  onSaved: (saved: AffiliateLink) => void
  onCancel: () => void
}

/**
 * Builds a check that gives the message when the text is too long and false otherwise. With a
 * limit of 255, a text of 255 characters passes and one of 256 is refused.
 */
const checkMaxLength = (length: number, name: string) => (text: string) =>
  text.length > length && `${name} không được vượt quá ${length} ký tự`

export function AdminAffiliateForm({ affiliate, onSaved, onCancel }: AdminAffiliateFormProps) {
  // Computed once per mounted form, so the earliest selectable day doesn't change between renders.
  const [today] = useState(() => toDateInput(new Date()))
  // Missing values become empty text, as inputs need strings. A stored position of 0 stays "0", a
  // stored "off" isn't replaced by the default "on", and the expiry keeps only the date before its
  // "T".
  const form = useRecordForm({
    initial: {
      title: affiliate?.title ?? '',
      url: affiliate?.url ?? '',
      image_url: affiliate?.image_url ?? '',
      description: affiliate?.description ?? '',
      provider: affiliate?.provider ?? '',
      category: affiliate?.category ?? '',
      position: String(affiliate?.position ?? ''),
      is_active: affiliate?.is_active ?? true,
      expired_at: affiliate?.expired_at?.split('T')[0] ?? '',
    },
    // Each entry is a message or false. Checks joined by "||" stop at the first message, so an
    // empty title isn't also measured. The negated comparisons for position and expiry are
    // deliberate in effect: unparsable text gives NaN, for which every comparison is false, so it
    // is refused, whereas "< 0" would let it through. An empty position or expiry is allowed.
    validate: ({ title, url, image_url, description, provider, category, ...values }) => ({
      title:
        (!title.trim() && 'Tiêu đề không được để trống') || checkMaxLength(255, 'Tiêu đề')(title),
      url:
        (!url.trim() && 'URL không được để trống') ||
        checkMaxLength(2048, 'URL')(url) ||
        // Learners open this link, and a "javascript:" URL would run code in their page.
        (!isWebAddress(url) && 'URL không đúng định dạng'),
      image_url:
        checkMaxLength(2048, 'URL hình ảnh')(image_url) ||
        (image_url !== '' && !isWebAddress(image_url) && 'URL hình ảnh không đúng định dạng'),
      description: checkMaxLength(1000, 'Mô tả')(description),
      provider: checkMaxLength(100, 'Nhà cung cấp')(provider),
      category: checkMaxLength(100, 'Danh mục')(category),
      position:
        values.position !== '' &&
        !(Number.parseInt(values.position, 10) >= 0) &&
        'Vị trí phải là số nguyên không âm',
      expired_at:
        values.expired_at !== '' &&
        // Today's date is refused too, because it means the past midnight.
        !(Date.parse(values.expired_at) > Date.now()) &&
        'Ngày hết hạn phải sau thời điểm hiện tại',
    }),
    // Empty text becomes null, because parsing it would give NaN. So "" is sent as null, "0" as 0
    // and "12" as 12.
    save(values) {
      const link = {
        ...values,
        position: values.position === '' ? null : Number.parseInt(values.position, 10),
        expired_at: values.expired_at || null,
      }
      return affiliate ? updateAdminAffiliate(affiliate.id, link) : createAdminAffiliate(link)
    },
    // Unwraps the record from the response, so that the parent gets what the server stored rather
    // than what was typed.
    onSaved({ data }) {
      toast.success(
        affiliate ? 'Cập nhật affiliate link thành công' : 'Thêm affiliate link thành công',
      )
      onSaved(data)
    },
    onRefused: toastReason(`Không thể ${affiliate ? 'cập nhật' : 'thêm'} affiliate link`),
  })
  // The picture preview reads the form's current value, so it follows the typing before anything
  // is saved.
  return (
    // Turn off the browser's validation: it would hide the messages of this form.
    <Form noValidate onSubmit={form.submit} className="space-y-4">
      <TextField
        label="Tiêu đề"
        hasRequiredMark
        placeholder="Nhập tiêu đề affiliate link"
        {...form.field('title')}
      />
      <TextField
        label="URL"
        hasRequiredMark
        type="url"
        placeholder="https://example.com/affiliate-link"
        {...form.field('url')}
      />
      <div>
        <TextField
          label="URL Hình ảnh"
          type="url"
          placeholder="https://example.com/image.jpg"
          {...form.field('image_url')}
        />
        <OptionalPicture address={form.values.image_url} className="mt-2 size-20" />
      </div>
      <TextArea
        label="Mô tả"
        placeholder="Mô tả về affiliate link"
        {...form.field('description')}
      />
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField
          label="Nhà cung cấp"
          placeholder="Tên nhà cung cấp"
          {...form.field('provider')}
        />
        <TextField label="Danh mục" placeholder="Danh mục sản phẩm" {...form.field('category')} />
        <TextField
          label="Vị trí"
          type="number"
          inputMode="numeric"
          min={0}
          placeholder="0"
          {...form.field('position')}
        />
        <DateField label="Ngày hết hạn" min={today} {...form.field('expired_at')} />
      </div>
      <CheckboxField label="Kích hoạt affiliate link" {...form.checkbox('is_active')} />
      <FormButtons
        form={form}
        save={affiliate ? 'Cập nhật' : 'Thêm mới'}
        saving="Đang lưu..."
        onCancel={onCancel}
      />
    </Form>
  )
}
