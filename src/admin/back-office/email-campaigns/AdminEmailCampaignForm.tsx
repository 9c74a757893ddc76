/*
 * Form that creates a campaign, or edits the one it is given. Recipients are kept as a single text
 * with one address per line, whichever way they are chosen: typed lines go in directly, and
 * LeadChoice's list is joined with line breaks. parseAddresses turns that text into a list for the
 * validation, the counter and the request, so the three agree on who counts as a recipient.
 * Choosing a template copies its texts into the form, where they can still be changed.
 */
import { DateField } from '@/admin/kit/DateField'
import { formatNumber } from '@/admin/kit/formats'
import { FormButtons } from '@/admin/kit/parts'
import { failureToasts } from '@/admin/kit/failures'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { RadioGroup, SelectField, TextArea, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import { fetchActiveAdminEmailTemplates } from '../email-templates/service'
import { LeadChoice } from './LeadChoice'
import { fetchAdminEmailCampaignLeads } from './service'
import type { EmailCampaign, EmailCampaignFields, RecipientType } from './types'

interface AdminEmailCampaignFormProps {
  campaign: EmailCampaign | undefined
  onSubmit: (campaign: EmailCampaignFields) => Promise<unknown>
  onCancel: () => void
}

/**
 * The first entry is also the default for a campaign without a recipient type.
 */
const recipientTypes: { value: RecipientType; label: string }[] = [
  { value: 'emails', label: 'Email trực tiếp' },
  { value: 'leads', label: 'Chọn từ danh sách leads' },
]

/** Reads e-mail addresses that are written one per line. */
const parseAddresses = (text: string) =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter((line) => line.includes('@'))

export function AdminEmailCampaignForm({
  campaign,
  onSubmit,
  onCancel,
}: AdminEmailCampaignFormProps) {
  // Only active templates are loaded, so the one that an older campaign uses may be absent from
  // this list.
  const loadedTemplates = useLoaded(null, fetchActiveAdminEmailTemplates)
  const templates = loadedTemplates.data?.data ?? []
  // Held here and not in LeadChoice, which is unmounted while direct addresses are chosen.
  // Switching back therefore finds the leads already loaded.
  const leads = useLoaded(null, () => fetchAdminEmailCampaignLeads())
  // The stored time is cut to 16 characters, the precision of minutes that the field works with:
  // "2999-01-01T08:00:00" becomes "2999-01-01T08:00". Missing values become empty strings, so that
  // the validation can call trim on them.
  const form = useRecordForm({
    initial: {
      name: campaign?.name ?? '',
      subject: campaign?.subject ?? '',
      content: campaign?.content ?? '',
      template: campaign?.template ?? '',
      recipients: (campaign?.recipients ?? []).join('\n'),
      recipient_type: campaign?.recipient_type ?? 'emails',
      scheduled_at: campaign?.scheduled_at?.slice(0, 16) ?? '',
    },
    // An empty schedule is valid and means sending at once. The time comparison is negated so that
    // an unreadable date is refused as well, because comparing an invalid Date gives false. The
    // text without a zone is read as local time.
    validate: ({ name, subject, content, recipients, scheduled_at }) => ({
      name: !name.trim() && 'Tên chiến dịch không được để trống',
      subject: !subject.trim() && 'Tiêu đề email không được để trống',
      content: !content.trim() && 'Nội dung email không được để trống',
      recipients: !parseAddresses(recipients).length && 'Vui lòng chọn ít nhất một người nhận',
      scheduled_at:
        scheduled_at !== '' &&
        !(new Date(scheduled_at) > new Date()) &&
        'Thời gian lên lịch phải sau thời điểm hiện tại',
    }),
    // Replaces the recipients text by the parsed list and leaves the other values as they are.
    // Lines without "@" are dropped silently here.
    save: ({ recipients, ...values }) =>
      onSubmit({ ...values, recipients: parseAddresses(recipients) }),
    onSaved: () => toast.success(`${campaign ? 'Cập nhật' : 'Tạo'} chiến dịch thành công`),
    ...failureToasts,
  })
  const template = form.field('template')
  // False for a template that is no longer active, and also until the list has loaded. The select
  // then gets an extra option for the current value, since it would otherwise have no option to
  // show as selected.
  const isOffered = templates.some(({ slug }) => slug === template.value)
  const recipients = form.field('recipients')
  const addresses = parseAddresses(recipients.value)
  const isToLeads = form.values.recipient_type === 'leads'
  const hint = 'mt-1 text-sm text-slate-600'
  return (
    // Turn off the browser's validation: it would hide the messages of this form.
    <Form noValidate onSubmit={form.submit} className="space-y-4">
      <TextField
        label="Tên chiến dịch"
        hasRequiredMark
        placeholder="Ví dụ: Khuyến mãi tháng 12"
        {...form.field('name')}
      />
      <SelectField
        label="Template email"
        {...template}
        onChange={(slug) => {
          // This handler overrides the one spread from the field, so it must pass the slug on
          // itself, or the choice would not be stored.
          template.onChange(slug)
          const chosen = slug && templates.find((candidate) => candidate.slug === slug)
          // Returning to the empty option keeps the subject and content as they are. Only a
          // template found in the list overwrites them, including texts that were typed by hand.
          if (!chosen) return
          form.set('subject', chosen.subject ?? '')
          form.set('content', chosen.content ?? '')
        }}
      >
        <option value="">-- Chọn template (tùy chọn) --</option>
        {template.value && !isOffered && (
          <option value={template.value}>{campaign?.template_info?.name ?? template.value}</option>
        )}
        {templates.map(({ id, slug, name }) => (
          <option key={id} value={slug ?? ''}>
            {name}
          </option>
        ))}
      </SelectField>
      <IfLoadFailed of={loadedTemplates}>Không thể tải danh sách template.</IfLoadFailed>
      <TextField
        label="Tiêu đề email"
        hasRequiredMark
        placeholder="Tiêu đề email"
        {...form.field('subject')}
      />
      <TextArea
        label="Nội dung email"
        hasRequiredMark
        rows={10}
        placeholder="Nội dung email (hỗ trợ HTML)"
        {...form.field('content')}
      />
      <RadioGroup
        label={
          <>
            Loại người nhận<span className="text-red-700"> *</span>
          </>
        }
        value={form.values.recipient_type}
        options={recipientTypes}
        onChange={(type) => {
          // The recipients are emptied with each change of type, so that typed addresses are never
          // sent as leads or the other way round. LeadChoice also mounts anew and starts with
          // nothing checked.
          form.set('recipient_type', type)
          form.set('recipients', '')
        }}
      />
      <div>
        {isToLeads ? (
          <LeadChoice
            leads={leads}
            recipients={addresses}
            onChange={(chosen) => recipients.onChange(chosen.join('\n'))}
            errors={recipients.errors}
          />
        ) : (
          <TextArea
            label="Danh sách email"
            hasRequiredMark
            rows={5}
            placeholder={
              'Nhập mỗi email trên một dòng\nnguyenvana@example.com\ntranthib@example.com'
            }
            {...recipients}
          />
        )}
        <p role="status" className={hint}>
          Đã chọn: {formatNumber(addresses.length)} {isToLeads ? 'leads' : 'email'}
        </p>
      </div>
      <div>
        <DateField label="Lên lịch gửi (tùy chọn)" hasTime {...form.field('scheduled_at')} />
        <p className={hint}>Để trống để gửi ngay lập tức</p>
      </div>
      <FormButtons
        form={form}
        save={campaign ? 'Cập nhật' : 'Tạo mới'}
        saving="Đang xử lý..."
        onCancel={onCancel}
      />
    </Form>
  )
}
