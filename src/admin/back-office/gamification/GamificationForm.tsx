import type { ReactNode } from 'react'
import { FormButtons } from '@/admin/kit/parts'
import { CheckboxField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'

interface GamificationFormProps {
  /** The result of `useRecordForm`. */
  form: {
    field: (name: 'name' | 'description') => {
      value: string
      onChange: (value: string) => void
      errors?: string[]
    }
    checkbox: (name: 'is_active') => { checked: boolean; onChange: (checked: boolean) => void }
    submit: (form: HTMLFormElement) => unknown
    busy: boolean
  }
  /** Name of the record type in lower case, for the texts. */
  noun: string
  isNew: boolean
  /** Example of a name, for the placeholder. */
  example: string
  picture: ReactNode
  /** Last line of the preview. */
  summary: ReactNode
  onCancel: () => void
  /** The fields that only this type of record has. */
  children: ReactNode
}

/** The form of an achievement or a reward. A preview appears as soon as the name is filled in. */
export function GamificationForm({
  form,
  noun,
  isNew,
  example,
  picture,
  summary,
  onCancel,
  children,
}: GamificationFormProps) {
  const name = form.field('name')
  const description = form.field('description')
  return (
    <Form onSubmit={form.submit} className="space-y-4">
      <TextField label={`Tên ${noun} *`} placeholder={`Ví dụ: ${example}`} {...name} />
      <TextArea label="Mô tả *" placeholder={`Mô tả chi tiết về ${noun} này...`} {...description} />
      {children}
      <CheckboxField label={`Kích hoạt ${noun} ngay sau khi tạo`} {...form.checkbox('is_active')} />
      {name.value && (
        <section className="rounded-xl bg-slate-50 p-4">
          <h3 className="mb-2 text-sm font-semibold">Xem trước:</h3>
          <div className="flex items-center gap-3">
            {picture}
            <div className="min-w-0 break-words">
              <p className="font-semibold">{name.value}</p>
              <p className="text-sm">{description.value}</p>
              {summary}
            </div>
          </div>
        </section>
      )}
      <FormButtons
        form={form}
        save={isNew ? `Tạo ${noun}` : 'Cập nhật'}
        saving="Đang lưu..."
        onCancel={onCancel}
      />
    </Form>
  )
}
