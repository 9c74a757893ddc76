/*
 * Lists the stories page by page with filters, and opens dialogs to add, edit, import and delete
 * them. Stories holds the loaded list, the levels, the player and one opening for each kind of
 * dialog; the columns and buttons only set these openings. When a dialog has changed something, it
 * reloads through editableList, which leads back to the first page. The levels are loaded
 * separately, so the stories can be shown even when the levels can't.
 */
import { Eye, FileJson, Pencil, Plus, Trash2 } from 'lucide-react'
import { adminAddressOf } from '@/admin/addresses'
import { useOpening } from '@/admin/kit/opening'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import type { Column } from '@/admin/kit/DataTable'
import { PagedTable } from '@/admin/kit/PagedTable'
import { EditDialog } from '@/admin/kit/overlays'
import { ActiveBadge, Badge, PageTitle, ShownRows } from '@/admin/kit/parts'
import { findRecordingPath } from '@/admin/records/audio/types'
import { levelLabel } from '@/admin/records/level/options'
import { FilterForm, useListWithFilterForm } from '@/admin/kit/filterForm'
import { fetchLevels } from '@/session/learnerProfile'
import { Button, IconButton, IconLink } from '@/ui/Button'
import { SelectField, TextField } from '@/ui/fields'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { PageBar, getOuterAndNearbyPages } from '@/ui/PageBar'
import { shorten } from '@/ui/shorten'
import { toast } from '@/ui/toast'
import { useSounds } from '@/ui/useSounds'
import { RecordingButton, StoryDeleteDialog } from './parts'
import { fetchAdminStories } from './service'
import { StoryForm } from './StoryForm'
import { StoryJsonImportForm } from './StoryJsonImportForm'
import type { Story } from './types'

const AdminStoryListPage = () => (
  <AdminOnly>
    <Stories />
  </AdminOnly>
)
export default AdminStoryListPage

/**
 * The values are strings because they fill form fields. An empty one leaves that filter unset, and
 * the fields passed to FilterForm below don't include per_page.
 */
const noFilters = { search: '', level_id: '', active: '', per_page: '15' }
/**
 * Used by the toast and by the table, so both show the same message.
 */
const loadErrorText = 'Không thể tải danh sách câu truyện'

function Stories() {
  const { list, loadPage, filterFormProps } = useListWithFilterForm(
    noFilters,
    fetchAdminStories,
    () => toast.error(loadErrorText),
  )
  // Loaded once and used in two places, as the options of the level filter and to find the label
  // for each row.
  const loadedLevels = useLoaded(null, fetchLevels)
  // Empty until the levels arrive or when they fail to load. The level column then shows "N/A" and
  // the filter offers just the entry for all levels.
  const levels = loadedLevels.data?.data ?? []
  // One object for all rows, so that playing a recording stops the one started in another row.
  const sounds = useSounds()
  // A story is opened for editing, while undefined opens the same dialog for a new one. The
  // dialog's title and the form tell the two cases apart by this value.
  const [editing, edit] = useOpening<Story | undefined>()
  const [deleting, openDeleteDialog] = useOpening<Story>()
  // An import has no record to work on, so null merely fills the place of one.
  const [importing, openImport] = useOpening<null>()
  const loadFirstPage = () => loadPage(1)
  // Used by the dialogs alone, while the table keeps the plain list. Only the reload differs:
  // after a change on page 4, for example, page 1 is loaded.
  const editableList = { ...list, reload: loadFirstPage }

  // Built again on each render, because the cells read the current levels, the shared player and
  // the functions that open the dialogs.
  const columns: Column<Story>[] = [
    {
      header: 'Câu truyện',
      cell: ({ id, title, thumbnail_url }) => (
        <div className="flex items-center gap-3">
          {thumbnail_url && (
            <img
              src={thumbnail_url}
              alt={title}
              className="size-12 shrink-0 rounded-lg object-cover max-sm:hidden"
            />
          )}
          <div className="min-w-0">
            <b className="font-semibold break-words">{title}</b>
            <span className="block text-slate-600">ID: {id}</span>
          </div>
        </div>
      ),
    },
    {
      header: 'Cấp độ',
      cell({ level_id }) {
        // Compares the ids strictly. A story without a level, or with one that isn't in the loaded
        // list, gets the fallback label.
        const level = levels.find(({ id }) => id === level_id)
        return <Badge tone="blue">{level ? levelLabel(level) : 'N/A'}</Badge>
      },
    },
    {
      header: 'Nội dung',
      // Cuts each text after 80 characters: one of 81 is shown as its first 80 followed by three
      // dots.
      cell: ({ content_en, content_vi }) => (
        <div className="md:min-w-44">
          <p className="dense:line-clamp-1">EN: {shorten(content_en, 80)}</p>
          <p className="text-slate-600 dense:line-clamp-1">VI: {shorten(content_vi, 80)}</p>
        </div>
      ),
    },
    {
      header: 'Audio',
      cell({ audio_en, audio_vi, audios }) {
        const englishRecording = findRecordingPath(audio_en, audios)
        // The buttons appear as soon as one language has a recording. The English path prefers the
        // default recording.
        return englishRecording || audio_vi ? (
          <div className="flex w-min flex-col gap-1">
            <RecordingButton sounds={sounds} path={englishRecording} title="Phát audio tiếng Anh">
              EN
            </RecordingButton>
            <RecordingButton sounds={sounds} path={audio_vi} title="Phát audio tiếng Việt">
              VI
            </RecordingButton>
          </div>
        ) : (
          'Không có audio'
        )
      },
    },
    {
      header: 'Trạng thái',
      cell: ({ is_active }) => <ActiveBadge isActive={is_active} off="Đã tắt" />,
    },
    {
      header: 'Thao tác',
      align: 'right',
      // Edit and delete receive the whole row, so their dialogs start from the data already in the
      // list without another request.
      cell: (story) => (
        <div className="flex">
          <IconLink
            icon={Eye}
            label="Xem chi tiết"
            to={adminAddressOf('story', { id: story.id })}
          />
          <IconButton icon={Pencil} label="Chỉnh sửa" onClick={() => edit(story)} />
          <IconButton icon={Trash2} label="Xóa" onClick={() => openDeleteDialog(story)} />
        </div>
      ),
    },
  ]

  // The page bar is given shortened page numbers: on page 5 of 9 it offers 1, 3 to 7 and 9. The
  // import can create many stories, so it reports null instead of a saved record, and its dialog
  // is the only one marked with canLeave.
  return (
    <>
      <PageTitle title="Quản lý câu truyện">
        <div className="flex flex-wrap gap-2">
          <Button look="secondary" onClick={() => openImport(null)}>
            <FileJson aria-hidden className="size-5" /> Import JSON
          </Button>
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Thêm mới
          </Button>
        </div>
      </PageTitle>
      <FilterForm {...filterFormProps}>
        {(getFieldProps) => (
          <>
            <TextField
              label="Tìm kiếm"
              type="search"
              placeholder="Tìm theo tiêu đề, nội dung..."
              {...getFieldProps('search')}
            />
            <SelectField label="Cấp độ" {...getFieldProps('level_id')}>
              <option value="">Tất cả cấp độ</option>
              {levels.map((level) => (
                <option key={level.id} value={level.id}>
                  {levelLabel(level)}
                </option>
              ))}
            </SelectField>
            <SelectField label="Trạng thái" {...getFieldProps('active')}>
              <option value="">Tất cả trạng thái</option>
              <option value="1">Đang hoạt động</option>
              <option value="0">Đã tắt</option>
            </SelectField>
          </>
        )}
      </FilterForm>
      <div className="mb-3 empty:hidden">
        <IfLoadFailed of={loadedLevels}>Không thể tải danh sách cấp độ.</IfLoadFailed>
      </div>
      <PagedTable
        label="Câu truyện"
        columns={columns}
        list={list}
        loading="Đang tải..."
        loadErrorText={loadErrorText}
        empty="Không tìm thấy câu truyện nào"
      />
      <PageBar
        currentPage={list.currentPage}
        lastPage={list.lastPage}
        pages={getOuterAndNearbyPages(list.currentPage, list.lastPage)}
        onPageChange={loadPage}
        back={{ wide: 'Trước', narrow: 'Trước' }}
        forward={{ wide: 'Sau', narrow: 'Sau' }}
      >
        <ShownRows of={list} />
      </PageBar>

      <EditDialog
        opening={editing}
        list={editableList}
        size="large"
        title={(story) => (story ? 'Chỉnh sửa câu truyện' : 'Thêm câu truyện mới')}
      >
        {({ record, close, onSaved }) => (
          <StoryForm story={record} onCancel={close} onSaved={onSaved} />
        )}
      </EditDialog>
      <EditDialog
        canLeave
        opening={importing}
        list={editableList}
        title="Import câu truyện từ JSON"
      >
        {({ close, onSaved }) => (
          <StoryJsonImportForm onClose={close} onImported={() => onSaved(null)} />
        )}
      </EditDialog>
      <StoryDeleteDialog opening={deleting} list={editableList} />
    </>
  )
}
