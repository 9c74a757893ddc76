import { AudioLines, CircleCheck, CircleX, Filter, Pencil, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useOpening, useRecordAction } from '@/admin/console/actions'
import { AdminOnly } from '@/admin/console/AdminOnly'
import { type Column, DataTable } from '@/admin/console/DataTable'
import { ConfirmDeleteDialog, Modal } from '@/admin/console/overlays'
import { PageBar, pageWindow } from '@/admin/console/PageBar'
import { Badge, FilterBar, Options, PageTitle } from '@/admin/console/parts'
import { usePagedList } from '@/admin/console/usePagedList'
import { statusOf } from '@/api/request'
import { Button, IconButton } from '@/ui/Button'
import { SelectField, TextField } from '@/ui/fields'
import { useLoaded } from '@/ui/newest'
import { toast, toastFailure } from '@/ui/toast'
import {
  createAdminVoice,
  deleteAdminVoice,
  fetchAdminVoiceStats,
  fetchAdminVoices,
  toggleAdminVoiceActive,
  updateAdminVoice,
} from './service'
import { VOICE_GENDER_OPTIONS, type Voice, voiceGenderLabel } from './types'
import { VoiceForm } from './VoiceForm'
import { VoiceStatsPanel } from './VoiceStatsPanel'

const AdminVoiceListPage = () => (
  <AdminOnly>
    <Voices />
  </AdminOnly>
)
export default AdminVoiceListPage

const noFilters = { search: '', gender: '', active: '', per_page: '15' }
const genderTones = { male: 'blue', female: 'pink' } as const

function Voices() {
  // The controls wait: each load takes them as they then stand.
  const [filters, setFilters] = useState(noFilters)
  const [query, setQuery] = useState({ ...noFilters, page: 1 })
  const filter = (name: keyof typeof filters) => ({
    value: filters[name],
    onChange: (value: string) => setFilters((old) => ({ ...old, [name]: value })),
  })

  const list = usePagedList({
    query,
    load: loadVoices,
    goToPage: (page) => setQuery((old) => ({ ...old, page })),
  })
  const stats = useLoaded(null, fetchAdminVoiceStats)
  const loadPage = (page: number) => {
    setQuery({ ...filters, page })
    list.reload()
  }
  const loadAfterChange = () => {
    loadPage(1)
    stats.reload()
  }

  const [editing, edit] = useOpening<Voice | undefined>()
  const [deleting, askToDelete] = useOpening<Voice>()
  const [toggle, isToggling] = useRecordAction(
    async (voice: Voice) => {
      await toggleAdminVoiceActive(voice.id)
      toast.success('Cập nhật trạng thái thành công')
      loadAfterChange()
    },
    () => toast.error('Không thể cập nhật trạng thái'),
  )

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
          className={`inline-flex min-h-8 items-center gap-1.5 rounded-full px-3 text-xs font-medium disabled:opacity-55 ${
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
          <IconButton icon={Pencil} label="Chỉnh sửa" onClick={() => edit(voice)} />
          <IconButton icon={Trash2} label="Xóa" onClick={() => askToDelete(voice)} />
        </>
      ),
    },
  ]

  const lastRow = Math.min(list.currentPage * list.perPage, list.total)
  const firstRow = (list.currentPage - 1) * list.perPage + 1

  return (
    <>
      <PageTitle title="Quản lý giọng đọc">
        <Button onClick={() => edit(undefined)}>
          <Plus aria-hidden className="size-5" /> Thêm mới
        </Button>
      </PageTitle>
      <VoiceStatsPanel stats={stats.data} loading={stats.loading} />

      <FilterBar>
        <TextField
          label="Tìm kiếm"
          type="search"
          placeholder="Tìm theo tên giọng đọc..."
          {...filter('search')}
        />
        <SelectField label="Giới tính" {...filter('gender')}>
          <option value="">Tất cả giới tính</option>
          <Options of={VOICE_GENDER_OPTIONS} />
        </SelectField>
        <SelectField label="Trạng thái" {...filter('active')}>
          <option value="">Tất cả trạng thái</option>
          <option value="1">Đang hoạt động</option>
          <option value="0">Đã tắt</option>
        </SelectField>
        <SelectField label="Số lượng" {...filter('per_page')}>
          {['10', '15', '25', '50'].map((size) => (
            <option key={size}>{size}</option>
          ))}
        </SelectField>
        <div className="flex gap-3">
          <Button onClick={() => loadPage(1)}>
            <Filter aria-hidden className="size-5" /> Lọc
          </Button>
          <Button look="secondary" onClick={() => setFilters(noFilters)}>
            Đặt lại
          </Button>
        </div>
      </FilterBar>

      <DataTable
        label="Giọng đọc"
        columns={columns}
        rows={list.rows}
        placeholder={
          list.loading ? 'Đang tải...' : list.rows.length === 0 && 'Không tìm thấy giọng đọc nào'
        }
      />
      <PageBar
        currentPage={list.currentPage}
        lastPage={list.lastPage}
        pages={pageWindow(list.currentPage, list.lastPage)}
        onPageChange={loadPage}
        back={{ wide: '←', narrow: 'Previous' }}
        forward={{ wide: '→', narrow: 'Next' }}
      >
        Hiển thị {firstRow} - {lastRow} trong {list.total} kết quả
      </PageBar>

      {editing && (
        <Modal
          isOpen
          title={editing.record ? 'Chỉnh sửa giọng đọc' : 'Thêm giọng đọc mới'}
          onClose={editing.close}
        >
          <VoiceForm
            key={editing.key}
            voice={editing.record}
            onCancel={editing.close}
            onSubmit={async (record) => {
              const { record: voice } = editing
              await (voice ? updateAdminVoice(voice.id, record) : createAdminVoice(record))
              editing.close()
              loadAfterChange()
            }}
          />
        </Modal>
      )}
      {deleting && (
        <ConfirmDeleteDialog
          isOpen
          title="Xóa giọng đọc"
          message={`Bạn có chắc chắn muốn xóa giọng đọc "${deleting.record.name}"? Thao tác này không thể hoàn tác.`}
          onClose={deleting.close}
          onConfirm={async () => {
            await deleteAdminVoice(deleting.record.id).catch((failure: unknown) => {
              const isUsed = statusOf(failure) === 422
              toastFailure(
                isUsed
                  ? 'Không thể xóa giọng đọc có audio đã được sử dụng'
                  : 'Không thể xóa giọng đọc',
              )(failure)
            })
            deleting.close()
            toast.success('Xóa giọng đọc thành công')
            loadAfterChange()
          }}
        />
      )}
    </>
  )
}

const loadVoices = ({ page, per_page, ...filters }: typeof noFilters & { page: number }) =>
  fetchAdminVoices({
    ...filters,
    per_page: Number(per_page),
    page: page > 1 ? page : undefined,
  }).catch(toastFailure('Không thể tải danh sách giọng đọc'))
