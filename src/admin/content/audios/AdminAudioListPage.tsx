import { Music, Pause, Pencil, Play, Plus, Star, Trash2 } from 'lucide-react'
import { withStatistics } from '@/admin/kit/editableList'
import { useOpening } from '@/admin/kit/opening'
import { useRowToggle } from '@/admin/kit/rowActions'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import { useListWithFilterForm } from '@/admin/kit/filterForm'
import type { Column } from '@/admin/kit/DataTable'
import { PagedTable } from '@/admin/kit/PagedTable'
import { BulkDeleteDialog, DeleteDialog, EditDialog, RecordDialog } from '@/admin/kit/overlays'
import { PageTitle, ShownRows } from '@/admin/kit/parts'
import { useSelection } from '@/admin/kit/useSelection'
import {
  bulkDeleteAdminAudios,
  deleteAdminAudio,
  fetchAdminAudioStats,
  fetchAdminAudios,
  toggleAdminAudioDefault,
} from '@/admin/records/audio/service'
import { type Audio, audioOwnerLabel } from '@/admin/records/audio/types'
import { fetchAdminVoices } from '@/admin/records/voice/service'
import { Button, IconButton } from '@/ui/Button'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { PageBar, getNearbyPages } from '@/ui/PageBar'
import { shorten } from '@/ui/shorten'
import { toast } from '@/ui/toast'
import { useSounds } from '@/ui/useSounds'
import { AudioFilters, noFilters } from './AudioFilters'
import { AudioForm } from './AudioForm'
import { AudioStatisticsList } from './AudioStatisticsList'

const AdminAudioListPage = () => (
  <AdminOnly>
    <AudioLibrary />
  </AdminOnly>
)
export default AdminAudioListPage

function AudioLibrary() {
  const { list, loadPage, filterFormProps } = useListWithFilterForm(
    noFilters,
    fetchAdminAudios,
    () => toast.error(loadErrorText),
  )
  const voices = useLoaded(null, () => fetchAdminVoices({ paginate: false }))
  const stats = useLoaded(null, fetchAdminAudioStats)
  const listWithStatistics = withStatistics(list, stats, () => loadPage(1))

  const selection = useSelection({ list, label: ({ id }: Audio) => `audio ${id}` })
  const [editing, edit] = useOpening<Audio | undefined>()
  const [deleting, openDeleteDialog] = useOpening<Audio>()
  const [deletingMany, openBulkDeleteDialog] = useOpening<null>()
  const [statsDialog, showStats] = useOpening<null>()
  const sounds = useSounds((failure) => {
    console.error('Error playing audio:', failure)
    toast.error('Không thể phát audio')
  })
  const [toggle, isToggling] = useRowToggle<Audio>({
    field: 'is_default',
    isExclusive: true,
    list: listWithStatistics,
    send: toggleAdminAudioDefault,
    onDone: () => toast.success('Cập nhật trạng thái mặc định thành công'),
    onFailure: () => toast.error('Không thể cập nhật trạng thái mặc định'),
  })

  const columns: Column<Audio>[] = [
    selection.column,
    {
      header: 'Audio',
      cell: ({ id, audio_url }) => (
        <>
          ID: {id}
          <span className="block wrap-anywhere text-slate-600" title={audio_url}>
            {shorten(audio_url, 40)}
          </span>
        </>
      ),
    },
    {
      header: 'Giọng đọc',
      cell: ({ voice_id }) => voices.data?.data.find(({ id }) => id === voice_id)?.name ?? 'N/A',
    },
    {
      header: 'Đối tượng',
      cell: ({ audioable_type, audioable_id }) => (
        <>
          {audioOwnerLabel(audioable_type)}
          <span className="block text-slate-600">ID: {audioable_id}</span>
        </>
      ),
    },
    {
      header: 'Mặc định',
      cell: (audio) => (
        <button
          type="button"
          disabled={isToggling(audio)}
          onClick={() => toggle(audio)}
          className={`inline-flex min-h-8 items-center gap-1.5 rounded-full px-3 text-xs font-medium whitespace-nowrap disabled:opacity-55 ${
            audio.is_default ? 'bg-yellow-100 text-yellow-900' : 'bg-slate-200 text-slate-800'
          }`}
        >
          <Star aria-hidden className={`size-4 ${audio.is_default ? 'fill-current' : ''}`} />
          {audio.is_default ? 'Mặc định' : 'Thường'}
        </button>
      ),
    },
    {
      header: 'Phát',
      cell: ({ full_url }) =>
        full_url ? (
          <IconButton
            icon={sounds.current === full_url ? Pause : Play}
            label="Phát audio"
            aria-pressed={sounds.current === full_url}
            onClick={() => sounds.toggle(full_url)}
          />
        ) : (
          'Không có audio'
        ),
    },
    {
      header: 'Thao tác',
      align: 'right',
      cell: (audio) => (
        <>
          <IconButton
            icon={Pencil}
            label="Chỉnh sửa"
            disabled={isToggling(audio)}
            onClick={() => edit(audio)}
          />
          <IconButton icon={Trash2} label="Xóa" onClick={() => openDeleteDialog(audio)} />
        </>
      ),
    },
  ]
  const { length: chosenCount } = selection.chosen

  return (
    <>
      <PageTitle title="Quản lý Audio">
        <div className="flex flex-wrap gap-2">
          {stats.data && (
            <Button look="secondary" onClick={() => showStats(null)}>
              <Music aria-hidden className="size-5" /> Thống kê
            </Button>
          )}
          {chosenCount > 0 && (
            <Button look="danger" onClick={() => openBulkDeleteDialog(null)}>
              <Trash2 aria-hidden className="size-5" /> Xóa ({chosenCount})
            </Button>
          )}
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Thêm mới
          </Button>
        </div>
      </PageTitle>
      <AudioFilters {...filterFormProps} voices={voices.data?.data ?? []} />
      <div className="mb-3 empty:hidden">
        <IfLoadFailed of={voices}>Không thể tải danh sách giọng đọc.</IfLoadFailed>
      </div>
      <PagedTable
        label="Audio"
        columns={columns}
        list={list}
        loading="Đang tải..."
        loadErrorText={loadErrorText}
        empty="Không tìm thấy audio nào"
      />
      <PageBar
        currentPage={list.currentPage}
        lastPage={list.lastPage}
        pages={getNearbyPages(list.currentPage, list.lastPage, list.lastPage)}
        onPageChange={loadPage}
        back={{ wide: 'Trước', narrow: 'Trước' }}
        forward={{ wide: 'Sau', narrow: 'Sau' }}
      >
        <ShownRows of={list} />
      </PageBar>

      <EditDialog
        opening={editing}
        list={listWithStatistics}
        title={(audio) => (audio ? 'Chỉnh Sửa Audio' : 'Thêm Audio Mới')}
      >
        {({ record, close, onSaved }) => (
          <AudioForm audio={record} onCancel={close} onSaved={onSaved} />
        )}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={listWithStatistics}
        title="Xóa Audio"
        message={() => 'Bạn có chắc chắn muốn xóa audio này? Hành động này không thể hoàn tác.'}
        remove={({ id }) => deleteAdminAudio(id)}
        errorText="Không thể xóa audio"
        onDeleted={(audio) => {
          toast.success('Xóa audio thành công')
          selection.deselect([audio.id])
        }}
      />
      <BulkDeleteDialog
        opening={deletingMany}
        selection={selection}
        list={listWithStatistics}
        title="Xóa Nhiều Audio"
        message={(count) =>
          `Bạn có chắc chắn muốn xóa ${count} audio đã chọn? Hành động này không thể hoàn tác.`
        }
        remove={bulkDeleteAdminAudios}
        errorText="Không thể xóa các audio đã chọn"
        onDeleted={(count) => toast.success(`Xóa ${count} audio thành công`)}
      />
      <RecordDialog opening={statsDialog} title="Thống Kê Audio">
        {() => <AudioStatisticsList stats={stats.data!.data} />}
      </RecordDialog>
    </>
  )
}

const loadErrorText = 'Không thể tải danh sách audio'
