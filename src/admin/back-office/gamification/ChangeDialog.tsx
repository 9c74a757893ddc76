import { type LucideIcon, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Opening } from '@/admin/kit/actions'
import { RecordDialog } from '@/admin/kit/overlays'
import { FormButtons } from '@/admin/kit/parts'
import { alertRefusal, useRecordForm } from '@/admin/kit/useRecordForm'
import { TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'

export interface ChangeField {
  name: string
  label: string
  placeholder?: string
  /** A number field begins at its least value; without one the field is a longer text. */
  min?: number
  max?: number
  initial?: string
  hint?: string
  /** What is wrong with the text. */
  check: (text: string) => string | false
}

/** One kind of correction: its words, its fields and its request. */
export interface Change {
  title: string
  icon: LucideIcon
  color: string
  fields: ChangeField[]
  /** Stands where there are no fields. */
  warning?: string
  submit: string
  submitting?: string
  send: (values: Record<string, string>) => Promise<unknown>
  /** What comes of the change, while it is being typed. */
  preview?: (values: Record<string, string>) => ReactNode
}

interface ChangeDialogProps<Record> {
  opening: Opening<Record> | null
  changeOf: (record: Record) => Change
  /** Whose record it is, and what it holds now. */
  summary: (record: Record) => ReactNode
  onChanged: () => void
}

/** The frame in which an administrator corrects what one learner has. */
export const ChangeDialog = <Record,>({
  opening,
  changeOf,
  summary,
  onChanged,
}: ChangeDialogProps<Record>) => (
  <RecordDialog
    opening={opening}
    title={(record) => {
      const { title, icon: Icon, color } = changeOf(record)
      return (
        <span className="flex items-center gap-2">
          <Icon aria-hidden className={`size-6 ${color}`} /> {title}
        </span>
      )
    }}
  >
    {({ record, close }) => (
      <div className="space-y-4">
        <div className="flex flex-wrap items-center justify-between gap-3 rounded-xl bg-slate-50 p-4">
          {summary(record)}
        </div>
        <ChangeForm
          change={changeOf(record)}
          onCancel={close}
          onChanged={() => {
            close()
            onChanged()
          }}
        />
      </div>
    )}
  </RecordDialog>
)

interface ChangeFormProps {
  change: Change
  onCancel: () => void
  onChanged: () => void
}

function ChangeForm({ change, onCancel, onChanged }: ChangeFormProps) {
  const { fields, warning, submit, submitting = 'Đang xử lý...' } = change
  const form = useRecordForm<Record<string, string>>({
    initial: Object.fromEntries(fields.map(({ name, initial = '' }) => [name, initial])),
    validate: (values) =>
      Object.fromEntries(fields.map(({ name, check }) => [name, check(values[name]!)])),
    save: change.send,
    onSaved: onChanged,
    onRefused(refusal) {
      console.error('Error submitting form:', refusal.failure)
      alertRefusal(refusal)
    },
  })
  return (
    // The browser's own checks would keep the messages of this form from showing.
    <Form noValidate onSubmit={form.submit} className="space-y-4">
      {fields.map(({ name, label, placeholder, min, max, hint }) =>
        min === undefined ? (
          <TextArea key={name} label={label} placeholder={placeholder} {...form.field(name)} />
        ) : (
          <div key={name}>
            <TextField
              label={label}
              type="number"
              inputMode="numeric"
              placeholder={placeholder}
              min={min}
              max={max}
              {...form.field(name)}
            />
            {hint && <p className="mt-1 text-sm text-slate-600">{hint}</p>}
          </div>
        ),
      )}
      {change.preview?.(form.values)}
      {warning && (
        <p className="flex items-start gap-2 rounded-xl bg-orange-50 p-4 text-orange-950">
          <TriangleAlert aria-hidden className="size-5 shrink-0" />
          <span>
            <b>Cảnh báo:</b> {warning}
          </span>
        </p>
      )}
      <FormButtons
        busy={form.busy}
        save={submit}
        saving={submitting}
        onCancel={onCancel}
        holdsCancel
      />
    </Form>
  )
}
