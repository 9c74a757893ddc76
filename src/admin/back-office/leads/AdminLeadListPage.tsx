import { Pencil, Plus, Trash2, Upload } from 'lucide-react'
import { useState } from 'react'
import { withStatistics } from '@/admin/kit/editableList'
import { applyRowChange } from '@/admin/kit/listChanges'
import { useOpening } from '@/admin/kit/opening'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import type { Column } from '@/admin/kit/DataTable'
import { PagedTable } from '@/admin/kit/PagedTable'
import { Tile, Tiles } from '@/admin/kit/figures'
import { formatDateTime } from '@/admin/kit/formats'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { Badge, FilterBar, Options, PageTitle } from '@/admin/kit/parts'
import { useSelection } from '@/admin/kit/useSelection'
import { omitEmpty } from '@/api/query'
import { Button, IconButton } from '@/ui/Button'
import { SelectField } from '@/ui/fields'
import { useLoaded } from '@/ui/useLoaded'
import { SearchField } from '@/ui/SearchField'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { FirstPagesBar } from '../listBar'
import { AdminLeadForm } from './AdminLeadForm'
import { LeadBulkDialog } from './LeadBulkDialog'
import { LeadImportModal } from './LeadImportModal'
import {
  createAdminLead,
  deleteAdminLead,
  fetchAdminLeadAdmins,
  fetchAdminLeadStats,
  fetchAdminLeads,
  updateAdminLead,
} from './service'
import { type Lead, leadSources, leadStatuses } from './types'
import { useLeadImport } from './useLeadImport'

const AdminLeadListPage = () => (
  <AdminOnly>
    <Leads />
  </AdminOnly>
)
export default AdminLeadListPage

const noFilters = { status: '', source: '', assigned_to: '', search: '' }
type Filters = typeof noFilters

function Leads() {
  const { query, filter, clear, filterFormKey, goToPage } = useListQuery(noFilters)
  const stats = useLoaded(query, fetchAdminLeadStats)
  const list = withStatistics(
    usePagedList({
      query,
      load: loadLeads,
      onFailure: () => toast.error(loadErrorText),
      goToPage,
    }),
    stats,
  )
  const admins = useLoaded(query, fetchAdminLeadAdmins)
  const selection = useSelection({ list, label: ({ name }: Lead) => name })
  const leadImport = useLeadImport(list)
  const [isBulk, setIsBulk] = useState(false)
  const [editing, edit] = useOpening<Lead | undefined>()
  const [deleting, askToDelete] = useOpening<Lead>()

  const filterBy = (name: keyof Filters) => ({
    value: query[name],
    onChange: (value: string) => filter({ [name]: value }),
  })
  const columns: Column<Lead>[] = [
    selection.column,
    {
      header: 'Thông tin',
      cell: ({ id, name }) => (
        <>
          <b className="break-words">{name}</b>
          <span className="block text-slate-600">ID: {id}</span>
        </>
      ),
    },
    {
      header: 'Liên hệ',
      cell: ({ email, phone }) => (
        <>
          {email}
          {phone && <span className="block text-slate-600">{phone}</span>}
        </>
      ),
    },
    {
      header: 'Trạng thái',
      cell: ({ status }) => {
        const knownStatus = leadStatuses.find(({ value }) => value === status)
        return <Badge tone={knownStatus?.tone ?? 'grey'}>{knownStatus?.label ?? status}</Badge>
      },
    },
    {
      header: 'Nguồn',
      cell: ({ source }) =>
        leadSources.find(({ value }) => value === source)?.label ?? (source || 'N/A'),
    },
    {
      header: 'Admin phụ trách',
      cell: ({ assigned_admin }) => assigned_admin?.name ?? 'Chưa phân công',
    },
    { header: 'Ngày tạo', cell: ({ created_at }) => formatDateTime(created_at) },
    {
      header: 'Hành động',
      align: 'right',
      cell: (lead) => (
        <div className="flex">
          <IconButton icon={Pencil} label="Chỉnh sửa" onClick={() => edit(lead)} />
          <IconButton icon={Trash2} label="Xóa" onClick={() => askToDelete(lead)} />
        </div>
      ),
    },
  ]
  const { total, contacted, qualified, converted } = stats.data?.data ?? {}

  return (
    <>
      <PageTitle title="Quản lý Leads" text="Quản lý và theo dõi các leads tiềm năng">
        <div className="flex flex-wrap gap-2">
          {selection.chosen.length > 0 && (
            <Button look="secondary" onClick={() => setIsBulk(true)}>
              Hành động ({selection.chosen.length})
            </Button>
          )}
          <Button look="secondary" onClick={leadImport.open}>
            <Upload aria-hidden className="size-5" /> Import Leads
          </Button>
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Thêm Lead
          </Button>
        </div>
      </PageTitle>
      <Tiles>
        <Tile label="Tổng Leads" value={total} />
        <Tile label="Đã liên hệ" value={contacted} />
        <Tile label="Đủ điều kiện" value={qualified} />
        <Tile label="Đã chuyển đổi" value={converted} />
      </Tiles>
      <FilterBar>
        <SearchField
          key={filterFormKey}
          label="Tìm kiếm"
          placeholder="Tìm theo tên, email, số điện thoại..."
          value={query.search}
          onSearch={(search) => filter({ search })}
        />
        <SelectField label="Trạng thái" {...filterBy('status')}>
          <option value="">Tất cả trạng thái</option>
          <Options of={leadStatuses} />
        </SelectField>
        <SelectField label="Nguồn" {...filterBy('source')}>
          <option value="">Tất cả nguồn</option>
          <Options of={leadSources} />
        </SelectField>
        <SelectField label="Admin phụ trách" {...filterBy('assigned_to')}>
          <option value="">Tất cả admin</option>
          <Options
            of={(admins.data?.data ?? []).map(({ id, name }) => ({
              value: String(id),
              label: name,
            }))}
          />
        </SelectField>
        <Button look="secondary" onClick={clear}>
          Đặt lại
        </Button>
      </FilterBar>
      <PagedTable
        label="Leads"
        columns={columns}
        list={list}
        loading={<Loading className="" />}
        loadErrorText={loadErrorText}
        empty="Không có leads nào"
      />
      <FirstPagesBar list={list} />

      <EditDialog
        opening={editing}
        list={list}
        size="large"
        title={(lead) => (lead ? 'Chỉnh sửa Lead' : 'Thêm Lead Mới')}
      >
        {({ record: lead, close, onSaved }) => (
          <AdminLeadForm
            lead={lead}
            onCancel={close}
            onSubmit={async (fields) => {
              const request = lead ? updateAdminLead(lead.id, fields) : createAdminLead(fields)
              onSaved((await request).data)
            }}
          />
        )}
      </EditDialog>
      <LeadBulkDialog
        isOpen={isBulk}
        leadIds={selection.chosen}
        admins={admins}
        onClose={() => setIsBulk(false)}
        onDone={(changes) => {
          setIsBulk(false)
          selection.deselect(selection.chosen)
          applyRowChange(list, selection.chosen, changes)
        }}
        onFailure={(failure) => selection.handleRefusal(failure, list.refreshSilently)}
      />
      <LeadImportModal {...leadImport} />
      <DeleteDialog
        opening={deleting}
        list={list}
        title="Xác nhận xóa Lead"
        message={({ name }) =>
          `Bạn có chắc chắn muốn xóa lead "${name}"? Hành động này không thể hoàn tác.`
        }
        remove={({ id }) => deleteAdminLead(id)}
        errorText="Không thể xóa lead"
        onDeleted={(lead) => {
          toast.success('Xóa lead thành công')
          selection.deselect([lead.id])
        }}
      />
    </>
  )
}

const loadErrorText = 'Không thể tải danh sách leads'

const loadLeads = ({ page, ...query }: Filters & { page: number }) =>
  fetchAdminLeads({
    ...omitEmpty(query),
    sort_by: 'created_at',
    sort_order: 'desc',
    per_page: 15,
    page: page > 1 ? page : undefined,
  })
