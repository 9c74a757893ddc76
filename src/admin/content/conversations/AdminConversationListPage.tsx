import { FileJson, Pencil, Plus, Search, Sparkles, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { adminAddressOf } from '@/admin/addresses'
import { useOpening } from '@/admin/kit/actions'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { JsonImportDialog } from '@/admin/kit/JsonImportDialog'
import { DeleteDialog, RecordDialog } from '@/admin/kit/overlays'
import { usePageFailure } from '@/admin/kit/pageFailure'
import { FilterBar, PageTitle, Thumbnail } from '@/admin/kit/parts'
import { ConversationForm } from '@/admin/records/conversation/ConversationForm'
import {
  deleteAdminConversation,
  fetchAdminConversations,
  importAdminConversations,
} from '@/admin/records/conversation/service'
import type { Conversation } from '@/admin/records/conversation/types'
import { LessonChoice } from '@/admin/records/course/LessonChoice'
import { apiStorageUrl } from '@/api/media'
import type { Lesson } from '@/records/course'
import { Button, IconButton, IconLink } from '@/ui/Button'
import { TextField } from '@/ui/fields'
import { Pagination } from '@/ui/Pagination'
import { Loading } from '@/ui/states'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { AiConversationGenerationForm } from './AiConversationGenerationForm'
import { InUseBadge } from './parts'

const noFilters = { search: '', lessonId: null as number | null }

export default function AdminConversationListPage() {
  const { query, filter, change, goToPage } = useListQuery(noFilters)
  const list = usePagedList({ query, load: fetchAdminConversations, goToPage })
  const { failed, failWith } = usePageFailure(
    Boolean(list.failure) && 'Không thể tải dữ liệu. Vui lòng thử lại sau.',
  )
  const [lesson, setLesson] = useState<Lesson | null>(null)

  const [editing, edit] = useOpening<Conversation | undefined>()
  const [deleting, askToDelete] = useOpening<Conversation>()
  const [generating, openGeneration] = useOpening<null>()
  const [importing, openImport] = useOpening<null>()

  if (failed) return failed

  const chooseLesson = (chosen: Lesson | null) => {
    setLesson(chosen)
    if (chosen) filter({ lessonId: chosen.id })
    else change({ lessonId: null })
  }
  const actions: Column<Conversation> = {
    header: 'Thao tác',
    cell: (conversation) => (
      <div className="flex">
        <IconLink
          icon={Search}
          label="Xem"
          to={adminAddressOf('conversation', { conversationId: conversation.id })}
        />
        <IconButton icon={Pencil} label="Sửa" onClick={() => edit(conversation)} />
        <IconButton icon={Trash2} label="Xóa" onClick={() => askToDelete(conversation)} />
      </div>
    ),
  }
  const reloadAnd = (close: () => void) => () => {
    list.reload()
    close()
  }

  return (
    <>
      <PageTitle title="Cuộc trò chuyện">
        <div className="flex flex-wrap gap-2">
          <Button look="secondary" onClick={() => openGeneration(null)}>
            <Sparkles aria-hidden className="size-5" /> Gen AI
          </Button>
          <Button look="secondary" onClick={() => openImport(null)}>
            <FileJson aria-hidden className="size-5" /> Import JSON
          </Button>
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Tạo mới
          </Button>
        </div>
      </PageTitle>
      <h2 className="mb-2 font-semibold">Bộ lọc</h2>
      <FilterBar>
        <TextField
          label="Tìm kiếm"
          type="search"
          placeholder="Tìm kiếm cuộc trò chuyện..."
          value={query.search}
          onChange={(search) => filter({ search })}
        />
        <LessonChoice lesson={lesson} onChange={chooseLesson} />
      </FilterBar>
      <DataTable
        label="Cuộc trò chuyện"
        columns={[...columns, actions]}
        rows={list.rows}
        loading={list.loading && <Loading className="py-4" />}
        empty="Không có cuộc trò chuyện nào"
      />
      <Pagination currentPage={query.page} totalPages={list.lastPage} onPageChange={goToPage} />

      <RecordDialog
        opening={editing}
        title={(conversation) =>
          conversation ? 'Chỉnh sửa cuộc trò chuyện' : 'Tạo cuộc trò chuyện mới'
        }
      >
        {({ record, close }) => (
          <ConversationForm id={record?.id} onSuccess={reloadAnd(close)} onCancel={close} />
        )}
      </RecordDialog>
      <DeleteDialog
        opening={deleting}
        title="Xác nhận xóa cuộc trò chuyện"
        message={({ title }) => `Bạn có chắc muốn xóa cuộc trò chuyện "${title}"?`}
        remove={({ id }) =>
          deleteAdminConversation(id).catch(
            failWith('Không thể xóa cuộc trò chuyện. Vui lòng thử lại sau.'),
          )
        }
        onDeleted={list.reload}
      />
      <RecordDialog opening={generating} title="Tạo cuộc trò chuyện bằng AI">
        {({ close }) => (
          <AiConversationGenerationForm onClose={close} onSuccess={reloadAnd(close)} />
        )}
      </RecordDialog>
      <JsonImportDialog
        opening={importing}
        title="Import cuộc trò chuyện từ JSON"
        format="File JSON phải chứa mảng các object cuộc trò chuyện với các trường cần thiết như title, lesson_id, messages, v.v."
        sample="sample-conversations.json"
        upload={async (file) => {
          const { imported_count = 0 } = await importAdminConversations(file)
          return `Import thành công! Đã import ${imported_count} cuộc trò chuyện.`
        }}
        onImported={list.reload}
      />
    </>
  )
}

const columns: Column<Conversation>[] = [
  {
    header: 'Hình thu nhỏ',
    cell: ({ thumbnail }) => <Thumbnail of={thumbnail} />,
  },
  {
    header: 'Tiêu đề',
    cell: ({ thumbnail, title }) => (
      <span className="flex items-center gap-2">
        {thumbnail && (
          <img
            src={apiStorageUrl(thumbnail)}
            alt=""
            className="size-8 shrink-0 rounded-full object-cover"
          />
        )}
        <b className="min-w-0 font-semibold break-words">{title}</b>
      </span>
    ),
  },
  { header: 'Bài học', cell: ({ lesson }) => lesson?.name ?? '-' },
  { header: 'Trạng thái', cell: ({ is_active }) => <InUseBadge isActive={is_active} /> },
]
