import { Eye, EyeOff } from 'lucide-react'
import { useState } from 'react'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { Data } from '@/api/responses'
import { type FormValue, toFormData } from '@/api/forms'
import { Button } from '@/ui/Button'
import { TextArea, TextField } from '@/ui/fields'
import { FileField } from '@/ui/FileField'
import { toast } from '@/ui/toast'
import { makeSlug } from '../slug'

export const makeBlogSlug = (name: string) =>
  makeSlug(name, { foldsAccents: true, trimsHyphens: true })

type SeoName = 'meta_title' | 'meta_description' | 'meta_keywords'

export const getSeoFields = (record?: { [Name in SeoName]?: string | null }) => ({
  meta_title: record?.meta_title ?? '',
  meta_description: record?.meta_description ?? '',
  meta_keywords: record?.meta_keywords ?? '',
})

interface BlogFormOptions<Values extends object, Stored> {
  noun: string
  record: Stored | undefined
  /** Returns the form's initial values. Their order is also the order of the fields in the request. */
  initial: () => Values
  validate: (values: Values) => { [field: string]: string | false | undefined }
  create: (form: FormData) => Promise<Data<Stored>>
  update: (id: number, form: FormData) => Promise<Data<Stored>>
  onSaved: (saved: Stored) => void
}

/** Returns what to send for an empty field, so that the server clears its stored value. */
function getClearingValue(storedValue: unknown) {
  if (typeof storedValue === 'number') return 0
  if (storedValue) return ''
  return null // nothing to clear: omits the field from the request
}

export function useBlogForm<Values extends object, Stored extends { id: number }>({
  noun,
  record,
  create,
  update,
  onSaved,
  ...rest
}: BlogFormOptions<Values, Stored>) {
  const toFormEntry = ([name, value]: [string, FormValue]): [string, FormValue] => {
    if (typeof value === 'boolean') return [name, value ? '1' : '0']
    if (value !== '') return [name, value]
    const storedValue = record?.[name as keyof Stored]
    return [name, getClearingValue(storedValue)]
  }
  return useRecordForm({
    ...rest,
    onInvalid: () => toast.error('Vui lòng kiểm tra lại thông tin'),
    save(values) {
      const form = toFormData(Object.entries(values).map(toFormEntry))
      return record ? update(record.id, form) : create(form)
    },
    onSaved({ data }) {
      toast.success(`${record ? 'Cập nhật' : 'Tạo'} ${noun} thành công`)
      onSaved(data)
    },
    onRefused: () => toast.error(`Không thể ${record ? 'cập nhật' : 'tạo'} ${noun}`),
  })
}

interface PictureFieldProps {
  label: string
  value: File | undefined
  stored: string | null | undefined
  onChange: (file: File | undefined) => void
}

/** A stored picture can be replaced but not removed. Removing the new file shows the stored picture again. */
export const PictureField = ({ value, onChange, ...rest }: PictureFieldProps) => (
  <FileField
    {...rest}
    kind="image"
    alt="Preview"
    choose="Chọn ảnh"
    hint="PNG, JPG, GIF tối đa 5MB"
    remove="Bỏ ảnh đã chọn"
    value={value}
    onChange={(file) => onChange(file ?? undefined)}
  />
)

interface SeoFieldsProps {
  field: (name: SeoName) => { value: string; onChange: (value: string) => void }
}

export function SeoFields({ field }: SeoFieldsProps) {
  const [isShown, setShown] = useState(false)
  const Icon = isShown ? EyeOff : Eye
  return (
    <>
      <Button look="quiet" aria-expanded={isShown} onClick={() => setShown(!isShown)}>
        <Icon aria-hidden className="size-5" /> {isShown ? 'Ẩn' : 'Hiện'} thông tin SEO
      </Button>
      {isShown && (
        <div className="space-y-4">
          <TextField label="Meta Title" placeholder="Tiêu đề SEO" {...field('meta_title')} />
          <TextArea
            label="Meta Description"
            placeholder="Mô tả SEO"
            {...field('meta_description')}
          />
          <TextField
            label="Meta Keywords"
            placeholder="Từ khóa SEO (phân cách bằng dấu phẩy)"
            {...field('meta_keywords')}
          />
        </div>
      )}
    </>
  )
}
