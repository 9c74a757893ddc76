import { useState } from 'react'
import { type DetailValue, DetailValues } from '@/admin/kit/details'
import { formatDateTime } from '@/admin/kit/formats'
import { Badge, FormButtons, Options } from '@/admin/kit/parts'
import { useRecordForm } from '@/admin/kit/useRecordForm'
import { useDelayedAction } from '@/ui/action'
import { DialogFooter } from '@/ui/Dialog'
import { SelectField, TextArea } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { Notice } from '@/ui/Notice'
import { SafeLink } from '@/ui/SafeLink'
import { type IssueReportUpdate, updateAdminIssueReport } from './service'
import { ISSUE_REPORT_STATUSES, type IssueReport, findIssueReportStatus } from './types'

interface UpdateFormProps {
  report: IssueReport
  /** Receives the saved fields. */
  onUpdated?: (fields: IssueReportUpdate) => void
  onClose: () => void
}

/**
 * Shows a report. Administrators get a form for its status and a note to the learner, and learners can
 * read this note.
 */
export const IssueReportDetails = ({
  isAdmin = false,
  ...formProps
}: UpdateFormProps & { isAdmin?: boolean }) => {
  const { report } = formProps
  return (
    <div className="space-y-5">
      <DetailValues values={getDetails(report)} />
      <TextSection title="Nội dung báo cáo">{report.content}</TextSection>
      {report.screenshot_url && (
        <section>
          <h3 className="mb-1 font-semibold">Ảnh chụp màn hình</h3>
          <SafeLink href={report.screenshot_url} className="inline-block">
            <img
              src={report.screenshot_url}
              alt="Screenshot"
              className="max-w-full rounded-xl border border-line"
            />
          </SafeLink>
        </section>
      )}
      {!isAdmin && report.admin_notes && (
        <TextSection title="Ghi chú từ quản trị viên">{report.admin_notes}</TextSection>
      )}
      {isAdmin && <UpdateForm {...formProps} />}
    </div>
  )
}

const TextSection = ({ title, children }: { title: string; children: string }) => (
  <section>
    <h3 className="mb-1 font-semibold">{title}</h3>
    <p className="rounded-xl bg-slate-100 p-4 break-words whitespace-pre-line">{children}</p>
  </section>
)

const successDuration = 2000

function UpdateForm({ report, onUpdated, onClose }: UpdateFormProps) {
  /** Whether the report has been saved, and not been edited again since then. */
  const [isSaved, setIsSaved] = useState(false)
  const form = useRecordForm({
    initial: { status: report.status, admin_notes: report.admin_notes ?? '' },
    async save(fields) {
      setIsSaved(false)
      await updateAdminIssueReport(report.id, fields)
      return fields
    },
    onSaved(fields) {
      setIsSaved(true)
      onUpdated?.(fields)
    },
    onRefused: () => 'Có lỗi xảy ra khi cập nhật báo cáo. Vui lòng thử lại sau.',
  })
  useDelayedAction(isSaved && !form.busy, successDuration, onClose)

  return (
    <Form
      onSubmit={form.submit}
      onChange={() => setIsSaved(false)}
      className="space-y-4 border-t border-line pt-4"
    >
      <h3 className="font-semibold">Cập nhật trạng thái</h3>
      <SelectField label="Trạng thái:" {...form.field('status')}>
        <Options of={ISSUE_REPORT_STATUSES} />
      </SelectField>
      <TextArea
        label="Ghi chú cho người dùng:"
        rows={4}
        placeholder="Nhập ghi chú hoặc hướng dẫn cho người dùng..."
        {...form.field('admin_notes')}
      />
      {isSaved && (
        <DialogFooter>
          <div className="order-first w-full">
            <Notice kind="success">Báo cáo đã được cập nhật thành công.</Notice>
          </div>
        </DialogFooter>
      )}
      <FormButtons form={form} save="Cập nhật" saving="Đang cập nhật..." onCancel={onClose} />
    </Form>
  )
}

export function StatusBadge({ status, hasIcon }: { status: string; hasIcon?: boolean }) {
  const knownStatus = findIssueReportStatus(status)
  return (
    knownStatus && (
      <Badge tone={knownStatus.tone}>
        {hasIcon && <knownStatus.icon aria-hidden className="size-3.5" />}
        {knownStatus.label}
      </Badge>
    )
  )
}

const noInformation = 'Không có thông tin'

function getDetails({ user, lesson, task, ...report }: IssueReport) {
  const details: DetailValue[] = [
    ['Trạng thái', <StatusBadge key="status" status={report.status} hasIcon />],
    ['Ngày tạo', formatDateTime(report.created_at)],
  ]
  if (user) details.push(['Người báo cáo', `${user.name}\n${user.email}`])
  if (lesson) details.push(['Bài học', lesson.name])
  if (task) details.push(['Nhiệm vụ', `${task.name}\nLoại: ${task.type}`])
  details.push(['Thông tin trình duyệt', report.browser_info || noInformation])
  details.push(['Thông tin thiết bị', report.device_info || noInformation])
  return details
}
