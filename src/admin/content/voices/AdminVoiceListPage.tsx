import { AudioLines, CircleCheck, CircleX, Pencil, Plus, Trash2 } from 'lucide-react'
import { withStatistics } from '@/admin/kit/editableList'
import { useOpening } from '@/admin/kit/opening'
import { useRowToggle } from '@/admin/kit/rowActions'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import { useListWithFilterForm } from '@/admin/kit/filterForm'
import type { Column } from '@/admin/kit/DataTable'
import { PagedTable } from '@/admin/kit/PagedTable'
import { KeepHeight } from '@/ui/KeepHeight'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { PageBar, getNearbyPages } from '@/ui/PageBar'
import { Badge, PageTitle } from '@/admin/kit/parts'
import { statusOf } from '@/api/request'
import { Button, IconButton } from '@/ui/Button'
import { useLoaded } from '@/ui/useLoaded'
import { toast } from '@/ui/toast'
import {
  deleteAdminVoice,
  fetchAdminVoiceStats,
  fetchAdminVoices,
  toggleAdminVoiceActive,
} from '@/admin/records/voice/service'
import { type Voice, voiceGenderLabel } from '@/admin/records/voice/types'
import { type Filters, VoiceFilters, noFilters } from './VoiceFilters'
import { VoiceForm } from './VoiceForm'
import { VoiceStatsPanel } from './VoiceStatsPanel'

const AdminVoiceListPage = () => (
  <AdminOnly>
    <Voices />
  </AdminOnly>
)
export default AdminVoiceListPage

const genderTones = { male: 'blue', female: 'pink' } as const

function Voices() {
  const { list, loadPage, firstRow, lastRow, filterFormProps } = useListWithFilterForm(
    noFilters,
    loadVoices,
    () => toast.error(loadErrorText),
  )
  const stats = useLoaded(null, fetchAdminVoiceStats)
  const listWithStatistics = withStatistics(list, stats, () => loadPage(1))

  const [editing, edit] = useOpening<Voice | undefined>()
  const [deleting, openDeleteDialog] = useOpening<Voice>()
  const [toggle, isToggling] = useRowToggle<Voice>({
    field: 'is_active',
    list: listWithStatistics,
    send: toggleAdminVoiceActive,
    onDone: () => toast.success('Cập nhật trạng thái thành công'),
    onFailure: () => toast.error('Không thể cập nhật trạng thái'),
  })

  const columns: Column<Voice>[] = [
    { header: 'ID', cell: (voice) => voice.id },
    { header: 'Tên giọng đọc', cell: (voice) => voice.name },
    {
      header: 'Giới tính',
      cell: ({ gender }) => (
        <Badge tone={genderTones[gender as keyof typeof genderTones] ?? 'grey'}>
          {voiceGenderLabel(gender)}
        </Badge>
      ),
    },
    { header: 'Giọng địa phương', cell: (voice) => voice.accent || '-' },
    {
      header: 'Số Audio',
      cell: (voice) => (
        <span className="inline-flex items-center gap-1.5">
          <AudioLines aria-hidden className="size-4" /> {voice.audios_count ?? 0}
        </span>
      ),
    },
    {
      header: 'Trạng thái',
      cell: (voice) => (
        <button
          type="button"
          disabled={isToggling(voice)}
          onClick={() => toggle(voice)}
          className={`inline-flex min-h-8 items-center gap-1.5 rounded-full px-3 text-xs font-medium whitespace-nowrap disabled:opacity-55 ${
            voice.is_active ? 'bg-green-100 text-green-900' : 'bg-red-100 text-red-900'
          }`}
        >
          {voice.is_active ? (
            <CircleCheck aria-hidden className="size-4" />
          ) : (
            <CircleX aria-hidden className="size-4" />
          )}
          {voice.is_active ? 'Hoạt động' : 'Đã tắt'}
        </button>
      ),
    },
    {
      header: 'Thao tác',
      align: 'right',
      cell: (voice) => (
        <>
          <IconButton
            icon={Pencil}
            label="Chỉnh sửa"
            disabled={isToggling(voice)}
            onClick={() => edit(voice)}
          />
          <IconButton icon={Trash2} label="Xóa" onClick={() => openDeleteDialog(voice)} />
        </>
      ),
    },
  ]

  return (
    <>
      <PageTitle title="Quản lý giọng đọc">
        <Button onClick={() => edit(undefined)}>
          <Plus aria-hidden className="size-5" /> Thêm mới
        </Button>
      </PageTitle>
      <KeepHeight while={stats.loading}>
        <VoiceStatsPanel stats={stats.data} loading={stats.loading} />
      </KeepHeight>
      <VoiceFilters {...filterFormProps} />

      <PagedTable
        label="Giọng đọc"
        columns={columns}
        list={list}
        loading="Đang tải..."
        loadErrorText={loadErrorText}
        empty="Không tìm thấy giọng đọc nào"
      />
      <PageBar
        currentPage={list.currentPage}
        lastPage={list.lastPage}
        pages={getNearbyPages(list.currentPage, list.lastPage)}
        onPageChange={loadPage}
        back={{ wide: '←', narrow: 'Previous' }}
        forward={{ wide: '→', narrow: 'Next' }}
      >
        Hiển thị {firstRow} - {lastRow} trong {list.total} kết quả
      </PageBar>

      <EditDialog
        opening={editing}
        list={listWithStatistics}
        title={(voice) => (voice ? 'Chỉnh sửa giọng đọc' : 'Thêm giọng đọc mới')}
      >
        {({ record, close, onSaved }) => (
          <VoiceForm voice={record} onCancel={close} onSaved={onSaved} />
        )}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={listWithStatistics}
        title="Xóa giọng đọc"
        message={({ name }) =>
          `Bạn có chắc chắn muốn xóa giọng đọc "${name}"? Thao tác này không thể hoàn tác.`
        }
        remove={({ id }) => deleteAdminVoice(id)}
        errorText={getDeleteErrorText}
        onDeleted={() => toast.success('Xóa giọng đọc thành công')}
      />
    </>
  )
}

const loadErrorText = 'Không thể tải danh sách giọng đọc'

const loadVoices = ({ page, per_page, ...filters }: Filters & { page: number }) =>
  fetchAdminVoices({
    ...filters,
    per_page: Number(per_page),
    page: page > 1 ? page : undefined,
  })

const getDeleteErrorText = (failure: unknown) =>
  statusOf(failure) === 422
    ? 'Không thể xóa giọng đọc có audio đã được sử dụng'
    : 'Không thể xóa giọng đọc'
