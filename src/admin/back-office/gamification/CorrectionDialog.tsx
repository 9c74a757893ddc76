import { type LucideIcon, TriangleAlert } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { EditableList } from '@/admin/kit/editableList'
import { createSaveHandler } from '@/admin/kit/listChanges'
import type { Opening } from '@/admin/kit/opening'
import { LatestRow } from '@/admin/kit/latestRow'
import { RecordDialog } from '@/admin/kit/overlays'
import { FormButtons } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import type { PagedResponse } from '@/api/responses'
import { type Query, withTimeout, mayHaveSucceeded } from '@/api/request'
import { TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { Notice } from '@/ui/Notice'
import { type Learner, alertRefusal } from './parts'

export interface CorrectionField {
  name: string
  label: string
  placeholder?: string
  /** Smallest allowed number. A field without a minimum is a text area. */
  min?: number
  max?: number
  initial?: string
  hint?: string
  /** Returns an error message, or false if the text is valid. */
  check: (text: string) => string | false
}

/** The icon's colour for each look of the submit button. */
const iconColors = {
  success: 'text-green-700',
  danger: 'text-red-700',
  info: 'text-blue-700',
  primary: 'text-orange-700',
}

/** A correction that an administrator can make, with the texts, fields and request of its form. */
export interface Correction {
  title: string
  icon: LucideIcon
  look: keyof typeof iconColors
  fields: CorrectionField[]
  /** Warning text for a form without fields. */
  warning?: string
  submit: string
  submitting?: string
  send: (values: Record<string, string>) => Promise<unknown>
  /** Shows the result of the correction while the administrator types. */
  preview?: (values: Record<string, string>) => ReactNode
}

interface CorrectableRow {
  id: number
  user?: Learner | null
}

interface CorrectionProps<Row> {
  /** Renders the learner's name and current figures. */
  summary: (row: Row) => ReactNode
  /** Searches the list, to reload the figures of one learner. */
  load: (query: Query) => Promise<PagedResponse<Row>>
  list: EditableList<Row>
}

interface CorrectionDialogProps<Row, Kind extends string> extends CorrectionProps<Row> {
  opening: Opening<{ row: Row; kind: Kind }> | null
  corrections: Record<Kind, (row: Row) => Correction>
}

/** The dialog in which an administrator corrects a learner's coins or experience points. */
export const CorrectionDialog = <Row extends CorrectableRow, Kind extends string>({
  opening,
  corrections,
  ...page
}: CorrectionDialogProps<Row, Kind>) => (
  <RecordDialog
    opening={opening}
    reload={page.list.refreshSilently}
    title={({ row, kind }) => {
      const { title, icon: Icon, look } = corrections[kind](row)
      return (
        <span className="flex items-center gap-2">
          <Icon aria-hidden className={`size-6 ${iconColors[look]}`} /> {title}
        </span>
      )
    }}
  >
    {({ record, close }) => (
      <LatestRow record={record.row} list={page.list}>
        {(row) => (
          <CorrectionForm
            {...page}
            rowInList={row}
            createCorrection={corrections[record.kind]}
            close={close}
          />
        )}
      </LatestRow>
    )}
  </RecordDialog>
)

interface CorrectionFormProps<Row> extends CorrectionProps<Row> {
  rowInList: Row
  createCorrection: (row: Row) => Correction
  close: () => void
}

function CorrectionForm<Row extends CorrectableRow>({
  rowInList,
  createCorrection,
  summary,
  load,
  list,
  close,
}: CorrectionFormProps<Row>) {
  const [reloadedRow, setReloadedRow] = useState<Row>()
  const row = reloadedRow ?? rowInList
  /** After a lost response the correction may be saved, so the form reloads the figures before a retry. */
  const [afterLostResponse, setAfterLostResponse] = useState<
    'none' | 'old figures' | 'new figures'
  >('none')
  const needsReload = afterLostResponse === 'old figures'
  const correction = createCorrection(row)
  const { fields, warning, submit, submitting = 'Đang xử lý...' } = correction

  async function reloadFigures() {
    const search = row.user?.email ?? row.user?.name
    const { data } = await withTimeout(load({ search, per_page: 100 }))
    const currentRow = data.find(({ id }) => id === row.id)
    if (!currentRow) throw new Error('The learner was not found')
    setReloadedRow(currentRow)
    setAfterLostResponse('new figures')
  }
  const form = useRecordForm<Record<string, string>>({
    initial: Object.fromEntries(fields.map(({ name, initial = '' }) => [name, initial])),
    validate: (values) =>
      Object.fromEntries(fields.map(({ name, check }) => [name, check(values[name]!)])),
    save: needsReload ? reloadFigures : correction.send,
    onSaved() {
      if (!needsReload) createSaveHandler(list, { close })(null)
    },
    async onRefused(failure, refusal) {
      console.error('Error submitting form:', failure)
      alertRefusal(failure, refusal)
      if (needsReload || !mayHaveSucceeded(failure)) return
      setAfterLostResponse('old figures')
      // If the figures can't be loaded either, the next press of the button loads them.
      await reloadFigures().catch(() => {})
    },
  })
  return (
    // Turn off the browser's validation: it would hide the messages of this form.
    <Form noValidate onSubmit={form.submit} className="space-y-4">
      <div className="flex flex-wrap items-center justify-between gap-3 rounded-xl bg-slate-50 p-4">
        {summary(row)}
      </div>
      {afterLostResponse !== 'none' && (
        <Notice kind="info">
          Không nhận được phản hồi. Có thể thay đổi vừa rồi đã được lưu.{' '}
          {needsReload
            ? 'Hãy tải lại số liệu của người dùng trước khi thử lại.'
            : 'Hãy xem số liệu hiện tại ở trên trước khi thử lại.'}
        </Notice>
      )}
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
      {correction.preview?.(form.values)}
      {warning && (
        <p className="flex items-start gap-2 rounded-xl bg-orange-50 p-4 text-orange-950">
          <TriangleAlert aria-hidden className="size-5 shrink-0" />
          <span>
            <b>Cảnh báo:</b> {warning}
          </span>
        </p>
      )}
      <FormButtons
        form={{ ...form, lostResponse: undefined }}
        look={correction.look}
        save={needsReload ? 'Tải lại số liệu' : submit}
        saving={submitting}
        onCancel={close}
      />
    </Form>
  )
}
