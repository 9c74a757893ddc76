import { Copy, Pencil, ToggleLeft, ToggleRight, Trash2 } from 'lucide-react'
import { toastFailure } from '@/admin/kit/failures'
import { useOpening } from '@/admin/kit/opening'
import { useRowToggle } from '@/admin/kit/rowActions'
import type { Column } from '@/admin/kit/DataTable'
import { formatNumber } from '@/admin/kit/formats'
import { ActiveBadge } from '@/admin/kit/parts'
import { IconButton } from '@/ui/Button'
import { toast } from '@/ui/toast'
import { ChangeButton, type EmailQuery, EmailRecords, useEmailRecords } from '../emailRecords'
import { AdminEmailTemplateForm } from './AdminEmailTemplateForm'
import {
  createAdminEmailTemplate,
  deleteAdminEmailTemplate,
  duplicateAdminEmailTemplate,
  fetchAdminEmailTemplateStats,
  fetchAdminEmailTemplates,
  toggleAdminEmailTemplateStatus,
  updateAdminEmailTemplate,
} from './service'
import type { EmailTemplate } from './types'

const statuses = [
  { value: '1', label: 'Hoạt động' },
  { value: '0', label: 'Không hoạt động' },
]
const sortings = [
  { value: 'created_at', label: 'Ngày tạo' },
  { value: 'name', label: 'Tên' },
  { value: 'updated_at', label: 'Cập nhật' },
]

export default function AdminEmailTemplateListPage() {
  const records = useEmailRecords({
    load: loadTemplates,
    loadStats: fetchAdminEmailTemplateStats,
    loadErrorText: 'Không thể tải danh sách template',
  })
  const [editing, edit] = useOpening<EmailTemplate | undefined>()
  const [toggle, isToggling] = useRowToggle<EmailTemplate>({
    field: 'is_active',
    list: records.list,
    send: toggleAdminEmailTemplateStatus,
    onDone: (isOn) => toast.success(`${isOn ? 'Kích hoạt' : 'Vô hiệu hóa'} template thành công`),
    onFailure: toastFailure('Không thể thay đổi trạng thái template'),
  })

  const columns: Column<EmailTemplate>[] = [
    {
      header: 'Template',
      cell: ({ name, subject, slug }) => (
        <div className="max-w-sm break-words">
          <b>{name}</b>
          <p>{subject}</p>
          <p className="text-slate-600">Slug: {slug}</p>
        </div>
      ),
    },
    {
      header: 'Trạng thái',
      cell: ({ is_active }) => <ActiveBadge isActive={is_active} on="Hoạt động" />,
    },
    {
      header: 'Sử dụng',
      cell: ({ campaigns_count }) => `${formatNumber(campaigns_count)} campaigns`,
    },
    { header: 'Người tạo', cell: ({ creator }) => creator?.name ?? 'N/A' },
    { header: 'Ngày tạo', cell: ({ created_at_human }) => created_at_human },
    {
      header: 'Thao tác',
      align: 'right',
      cell: (template) => {
        const { id, name } = template
        return (
          <div className="flex">
            <IconButton
              icon={Pencil}
              label="Chỉnh sửa"
              disabled={isToggling(template)}
              onClick={() => edit(template)}
            />
            <IconButton
              icon={template.is_active ? ToggleRight : ToggleLeft}
              label={template.is_active ? 'Vô hiệu hóa' : 'Kích hoạt'}
              disabled={isToggling(template)}
              onClick={() => toggle(template)}
            />
            <ChangeButton
              records={records}
              icon={Copy}
              label="Sao chép"
              id={id}
              send={duplicateAdminEmailTemplate}
              successMessage="Sao chép template thành công"
              errorMessage="Không thể sao chép template"
            />
            <ChangeButton
              records={records}
              icon={Trash2}
              label="Xóa"
              id={id}
              question={`Bạn có chắc chắn muốn xóa template "${name}"?`}
              send={deleteAdminEmailTemplate}
              rowChange="deleted"
              successMessage="Xóa template thành công"
              errorMessage="Không thể xóa template"
              showsServerMessage
            />
          </div>
        )
      },
    },
  ]
  const { total, active, inactive } = records.figures

  return (
    <EmailRecords
      records={records}
      title="Quản lý Email Templates"
      text="Quản lý các template email cho hệ thống"
      figures={[
        ['Tổng Templates', total],
        ['Đang hoạt động', active],
        ['Không hoạt động', inactive],
      ]}
      search="Tìm kiếm template..."
      statuses={statuses}
      sortings={sortings}
      create="Tạo Template"
      onCreate={() => edit(undefined)}
      columns={columns}
      empty="Không có template nào"
      editing={editing}
      formTitle={editing?.record ? 'Chỉnh sửa Template' : 'Tạo Template Mới'}
      form={({ record: template, close, onSaved }) => (
        <AdminEmailTemplateForm
          template={template}
          onCancel={close}
          onSubmit={async (fields) => {
            const request = template
              ? updateAdminEmailTemplate(template.id, fields)
              : createAdminEmailTemplate(fields)
            onSaved((await request).data)
          }}
        />
      )}
    />
  )
}

/** A template without `is_active` counts as active. */
const setActiveByDefault = (template: EmailTemplate): EmailTemplate => ({
  is_active: true,
  ...template,
})

async function loadTemplates({ search, status, sort_by, page }: EmailQuery) {
  const response = await fetchAdminEmailTemplates({
    is_active: status,
    search: search || undefined,
    sort_by,
    sort_order: 'desc',
    per_page: 15,
    page,
  })
  return { ...response, data: response.data.map(setActiveByDefault) }
}
