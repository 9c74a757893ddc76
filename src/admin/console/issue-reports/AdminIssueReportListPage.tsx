import { Clock, Search, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Navigate } from 'react-router'
import { addresses } from '@/addresses'
import { toEditableList } from '@/admin/kit/editableList'
import { applyRowChange } from '@/admin/kit/listChanges'
import { useOpening } from '@/admin/kit/opening'
import type { Column } from '@/admin/kit/DataTable'
import { Tile, Tiles } from '@/admin/kit/figures'
import { formatDateTime } from '@/admin/kit/formats'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { PagedTable } from '@/admin/kit/PagedTable'
import { FilterBar, Options, PageTitle } from '@/admin/kit/parts'
import { useAuth } from '@/session/AuthProvider'
import { IconButton } from '@/ui/Button'
import { SelectField } from '@/ui/fields'
import { useLoaded } from '@/ui/useLoaded'
import { Notice } from '@/ui/Notice'
import { EmptyState, Loading } from '@/ui/states'
import { IssueReportDetails, StatusBadge } from './IssueReportDetails'
import { deleteAdminIssueReport, fetchAdminIssueReports } from './service'
import { ISSUE_REPORT_STATUSES, type IssueReport, findIssueReportStatus } from './types'

export default function AdminIssueReportListPage() {
  const { user } = useAuth()
  if (user && user.role !== 'admin') return <Navigate to={addresses.home} replace />
  return user && <IssueReports />
}

function IssueReports() {
  const [status, setStatus] = useState('')
  const [deleteError, setDeleteError] = useState('')
  const list = useLoaded({ status }, fetchAdminIssueReports)
  const filterByStatus = (chosen: string) => {
    setDeleteError('')
    setStatus(chosen)
  }
  const rows = list.data?.data ?? []
  const [reading, read] = useOpening<IssueReport>()
  const [deleting, askToDelete] = useOpening<IssueReport>()

  const columns: Column<IssueReport>[] = [
    { header: 'ID', cell: ({ id }) => `#${id}` },
    {
      header: 'Người dùng',
      cell: ({ user }) =>
        user ? (
          <>
            {user.name}
            <span className="block text-xs break-words text-slate-600">{user.email}</span>
          </>
        ) : (
          'Không có thông tin'
        ),
    },
    {
      header: 'Nội dung',
      cell: ({ content }) => <p className="line-clamp-2 max-w-md wrap-anywhere">{content}</p>,
    },
    { header: 'Trạng thái', cell: (report) => <StatusBadge status={report.status} /> },
    { header: 'Ngày tạo', cell: ({ created_at }) => formatDateTime(created_at) },
    {
      header: 'Thao tác',
      align: 'right',
      cell: (report) => (
        <>
          <IconButton icon={Search} label="Xem chi tiết" onClick={() => read(report)} />
          <IconButton icon={Trash2} label="Xóa" onClick={() => askToDelete(report)} />
        </>
      ),
    },
  ]

  return (
    <>
      <PageTitle title="Báo cáo lỗi" text="Quản lý và xử lý các báo cáo lỗi từ người dùng" />
      <Tiles>
        {ISSUE_REPORT_STATUSES.map(({ value, label, icon: Icon }) => (
          <Tile
            key={value}
            icon={<Icon aria-hidden className={`size-7 shrink-0 ${iconColors[value]}`} />}
            label={label}
            value={rows.filter((report) => report.status === value).length}
          />
        ))}
      </Tiles>
      <section aria-labelledby="report-filter">
        <h2 id="report-filter" className="mb-2 font-semibold">
          Bộ lọc
        </h2>
        <FilterBar>
          <SelectField label="Trạng thái:" value={status} onChange={filterByStatus}>
            <option value="">Tất cả trạng thái</option>
            <Options of={ISSUE_REPORT_STATUSES} />
          </SelectField>
        </FilterBar>
      </section>
      {deleteError && (
        <div className="mb-5">
          {/* The deletion dialog announces the failure. */}
          <Notice kind="error" isSilent>
            {deleteError}
          </Notice>
        </div>
      )}
      <PagedTable
        label="Báo cáo lỗi"
        columns={columns}
        list={{ ...list, rows }}
        loading={<Loading />}
        loadErrorText="Không thể tải danh sách báo cáo lỗi"
        empty={
          <EmptyState icon={<Clock />} title="Không có báo cáo lỗi nào">
            {status
              ? `Không có báo cáo lỗi nào với trạng thái "${findIssueReportStatus(status)?.label}".`
              : 'Chưa có báo cáo lỗi nào được gửi.'}
          </EmptyState>
        }
      />

      <EditDialog
        opening={reading}
        list={toEditableList(list, 'data')}
        size="large"
        title={({ id }) => `Chi tiết báo cáo lỗi #${id}`}
      >
        {({ record, close }) => (
          <IssueReportDetails
            isAdmin
            report={record}
            onUpdated={(sent) => {
              setDeleteError('')
              applyRowChange(toEditableList(list, 'data'), [record.id], sent)
            }}
            onClose={close}
          />
        )}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={toEditableList(list, 'data')}
        title="Xóa báo cáo lỗi"
        message={() =>
          'Bạn có chắc chắn muốn xóa báo cáo lỗi này? Hành động này không thể hoàn tác.'
        }
        remove={({ id }) => {
          setDeleteError('')
          return deleteAdminIssueReport(id)
        }}
        errorText="Không thể xóa báo cáo lỗi. Vui lòng thử lại sau."
        showError={setDeleteError}
      />
    </>
  )
}

const iconColors = {
  pending: 'text-yellow-700',
  in_progress: 'text-blue-700',
  resolved: 'text-green-700',
  rejected: 'text-red-700',
}
