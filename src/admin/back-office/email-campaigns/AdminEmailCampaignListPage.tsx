/*
 * Page where administrators list, create, edit, send, copy and delete e-mail campaigns.
 * useEmailRecords holds the loaded rows and figures, and EmailRecords draws them together with the
 * filters and the form. Fixed columns are defined at module level, while the actions column is
 * built inside the component because its buttons need the records and the function that opens the
 * form. Which buttons a row gets follows from its status and its two permission flags, so a change
 * to a row must keep these in step.
 */
import { CalendarX, Copy, Pencil, Send, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useOpening } from '@/admin/kit/opening'
import type { Column } from '@/admin/kit/DataTable'
import { createTimeFormatter } from '@/ui/times'
import { formatNumber } from '@/admin/kit/formats'
import { Badge } from '@/admin/kit/parts'
import { IconButton } from '@/ui/Button'
import { ChangeButton, type EmailQuery, EmailRecords, useEmailRecords } from '../emailRecords'
import { AdminEmailCampaignForm } from './AdminEmailCampaignForm'
import {
  cancelAdminEmailCampaignSchedule,
  createAdminEmailCampaign,
  deleteAdminEmailCampaign,
  duplicateAdminEmailCampaign,
  fetchAdminEmailCampaignStats,
  fetchAdminEmailCampaigns,
  sendAdminEmailCampaign,
  updateAdminEmailCampaign,
} from './service'
import { type EmailCampaign, campaignStatuses } from './types'

/**
 * The values are field names of a campaign. loadCampaigns asks for descending order with each of
 * them, so sorting by name starts at the end of the alphabet.
 */
const sortings = [
  { value: 'created_at', label: 'Ngày tạo' },
  { value: 'name', label: 'Tên' },
  { value: 'scheduled_at', label: 'Lịch gửi' },
  { value: 'sent_at', label: 'Ngày gửi' },
]

/**
 * Date and time are written in the Vietnamese style, with the time on a line of its own.
 */
const formatSchedule = createTimeFormatter<ReactNode>(
  (time) => (
    <>
      {time.toLocaleDateString('vi-VN')}
      <span className="block text-slate-600">{time.toLocaleTimeString('vi-VN')}</span>
    </>
  ),
  'Chưa lên lịch',
)

const columns: Column<EmailCampaign>[] = [
  {
    header: 'Campaign',
    cell: ({ name, subject, template_info }) => (
      <div className="max-w-sm break-words">
        <b>{name}</b>
        <p>{subject}</p>
        {template_info && <p className="text-slate-600">Template: {template_info.name}</p>}
      </div>
    ),
  },
  {
    header: 'Trạng thái',
    // A status that is missing from campaignStatuses still gets a badge: grey, with the raw value
    // as its text.
    cell: ({ status }) => {
      const knownStatus = campaignStatuses.find(({ value }) => value === status)
      return <Badge tone={knownStatus?.tone ?? 'grey'}>{knownStatus?.label ?? status}</Badge>
    },
  },
  {
    header: 'Người nhận',
    cell: ({ total_recipients, recipient_type }) => (
      <>
        {formatNumber(total_recipients)} người
        <span className="block text-slate-600">
          {recipient_type === 'emails' ? 'Email trực tiếp' : 'Từ leads'}
        </span>
      </>
    ),
  },
  {
    header: 'Thống kê',
    // Figures appear only for the status "sent"; the others, including "sending" and "failed",
    // show the fallback text. Boolean() matters because React renders the number 0: "0 && ..."
    // would put a stray 0 in the cell.
    cell: ({ status, sent_count, failed_count, success_rate }) =>
      status === 'sent' ? (
        <>
          {formatNumber(sent_count)} đã gửi
          {Boolean(failed_count) && (
            <span className="block text-red-700">{formatNumber(failed_count)} thất bại</span>
          )}
          {Boolean(success_rate) && <span className="block">{success_rate}% thành công</span>}
        </>
      ) : (
        'Chưa gửi'
      ),
  },
  {
    header: 'Lịch gửi',
    cell: ({ scheduled_at }) => formatSchedule(scheduled_at),
  },
]

export default function AdminEmailCampaignListPage() {
  const records = useEmailRecords({
    load: loadCampaigns,
    loadStats: fetchAdminEmailCampaignStats,
    loadErrorText: 'Không thể tải danh sách campaign',
  })
  // An opening with an undefined record stands for a new campaign. That is why the title below
  // tests editing?.record and not editing alone.
  const [editing, edit] = useOpening<EmailCampaign | undefined>()

  const actions: Column<EmailCampaign> = {
    header: 'Thao tác',
    align: 'right',
    // Editing and deleting both depend on can_be_edited, and sending on can_be_sent. The rowChange
    // of sending therefore clears both flags along with the new status: with the status alone, the
    // row would keep offering to send. Cancelling a schedule sets the status back to "draft" and
    // empties the time, so its own button disappears. Copying leaves the row as it is, so it has
    // no rowChange, and it is the one ChangeButton here without a question.
    cell: (campaign) => {
      const { id, name, status, can_be_edited, can_be_sent } = campaign
      return (
        <div className="flex">
          {can_be_edited && (
            <IconButton
              icon={Pencil}
              label="Chỉnh sửa"
              disabled={records.isChanging(id)}
              onClick={() => edit(campaign)}
            />
          )}
          {can_be_sent && (
            <ChangeButton
              records={records}
              icon={Send}
              label="Gửi ngay"
              id={id}
              question={`Bạn có chắc chắn muốn gửi campaign "${name}" ngay bây giờ?`}
              send={sendAdminEmailCampaign}
              rowChange={{ status: 'sending', can_be_edited: false, can_be_sent: false }}
              successMessage="Campaign đã được đưa vào hàng đợi gửi"
              errorMessage="Không thể gửi campaign"
              showsServerMessage
            />
          )}
          {status === 'scheduled' && (
            <ChangeButton
              records={records}
              icon={CalendarX}
              label="Hủy lịch gửi"
              id={id}
              question={`Bạn có chắc chắn muốn hủy lịch gửi campaign "${name}"?`}
              send={cancelAdminEmailCampaignSchedule}
              rowChange={{ status: 'draft', scheduled_at: null }}
              successMessage="Hủy lịch gửi campaign thành công"
              errorMessage="Không thể hủy lịch gửi"
              showsServerMessage
            />
          )}
          <ChangeButton
            records={records}
            icon={Copy}
            label="Sao chép"
            id={id}
            send={duplicateAdminEmailCampaign}
            successMessage="Sao chép campaign thành công"
            errorMessage="Không thể sao chép campaign"
          />
          {can_be_edited && (
            <ChangeButton
              records={records}
              icon={Trash2}
              label="Xóa"
              id={id}
              question={`Bạn có chắc chắn muốn xóa campaign "${name}"?`}
              send={deleteAdminEmailCampaign}
              rowChange="deleted"
              successMessage="Xóa campaign thành công"
              errorMessage="Không thể xóa campaign"
              showsServerMessage
            />
          )}
        </div>
      )
    },
  }
  // These come from the separate statistics request and not from counting the rows, which are just
  // one page of the campaigns.
  const { total, draft, scheduled, sent, failed } = records.figures

  return (
    <EmailRecords
      records={records}
      title="Quản lý Email Campaigns"
      text="Quản lý các chiến dịch email marketing"
      figures={[
        ['Tổng Campaigns', total],
        ['Nháp', draft],
        ['Đã lên lịch', scheduled],
        ['Đã gửi', sent],
        ['Thất bại', failed],
      ]}
      search="Tìm kiếm campaign..."
      statuses={campaignStatuses}
      sortings={sortings}
      create="Tạo Campaign"
      onCreate={() => edit(undefined)}
      columns={[...columns, actions]}
      empty="Không có campaign nào"
      editing={editing}
      formTitle={editing?.record ? 'Chỉnh sửa Campaign' : 'Tạo Campaign Mới'}
      form={({ record: campaign, close, onSaved }) => (
        <AdminEmailCampaignForm
          campaign={campaign}
          onCancel={close}
          onSubmit={async (fields) => {
            // The presence of a campaign decides between update and create, as it does for the
            // texts of the form.
            const request = campaign
              ? updateAdminEmailCampaign(campaign.id, fields)
              : createAdminEmailCampaign(fields)
            // Runs only once the server has answered, and hands over the campaign as the server
            // returned it. If the request fails, await throws first, so onSaved is skipped and the
            // rejection goes back to the form that called onSubmit.
            onSaved((await request).data)
          }}
        />
      )}
    />
  )
}

/**
 * Turns the list's filters into a request for one page of 15 campaigns. An empty status or search
 * text becomes undefined, so that "no filter" is not expressed as a filter for an empty text.
 */
const loadCampaigns = ({ search, status, sort_by, page }: EmailQuery) =>
  fetchAdminEmailCampaigns({
    status: status || undefined,
    search: search || undefined,
    sort_by,
    sort_order: 'desc',
    per_page: 15,
    page,
  })
