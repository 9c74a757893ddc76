import { Eye, FileJson, Pencil, Plus, Sparkles, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { useOpening } from '@/admin/kit/actions'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { DeleteDialog, RecordDialog } from '@/admin/kit/overlays'
import { ActiveBadge, FilterBar, PageTitle, TitleCell } from '@/admin/kit/parts'
import { LessonChoice } from '@/admin/records/course/LessonChoice'
import { deleteAdminFlashcardSet, fetchAdminFlashcardSets } from '@/admin/records/flashcard/service'
import type { AdminFlashcardSet } from '@/admin/records/flashcard/types'
import type { Lesson } from '@/records/course'
import { Button, IconButton, IconLink, buttonClass } from '@/ui/Button'
import { SelectField } from '@/ui/fields'
import { Pagination } from '@/ui/Pagination'
import { Loading } from '@/ui/states'
import { toast, toastFailure } from '@/ui/toast'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { AiFlashcardSetGenerationForm } from './AiFlashcardSetGenerationForm'
import { FlashcardSetJsonImportModal } from './FlashcardSetJsonImportModal'
import { TypeBadge } from './TypeBadge'

const noFilters = { lessonId: '', type: '', is_active: '' }
type Query = typeof noFilters & { page: number }

const loadSets = (query: Query) =>
  fetchAdminFlashcardSets({ ...query, limit: 15 }).catch(
    toastFailure('Không thể tải danh sách bộ thẻ ghi nhớ'),
  )

const columns: Column<AdminFlashcardSet>[] = [
  {
    header: 'Tên Bộ Thẻ',
    cell: ({ name, description }) => <TitleCell title={name} description={description} />,
  },
  { header: 'Bài Học', cell: ({ lesson }) => lesson?.name ?? '-' },
  { header: 'Loại', cell: ({ type }) => <TypeBadge type={type} /> },
  {
    header: 'Số Nội Dung',
    cell: ({ type, sentence_count = 0, vocabulary_count = 0 }) =>
      type === 'sentence' ? sentence_count : vocabulary_count,
  },
  { header: 'Trạng Thái', cell: ({ is_active }) => <ActiveBadge isActive={is_active} /> },
]

export default function AdminFlashcardSetListPage() {
  const { query, filter, change, goToPage } = useListQuery(noFilters)
  const list = usePagedList({ query, load: loadSets, goToPage })
  const [lesson, setLesson] = useState<Lesson | null>(null)

  const [deleting, askToDelete] = useOpening<AdminFlashcardSet>()
  const [generating, openGeneration] = useOpening<null>()
  const [importing, openImport] = useOpening<null>()

  const chooseLesson = (chosen: Lesson | null) => {
    setLesson(chosen)
    if (chosen) filter({ lessonId: String(chosen.id) })
    else change({ lessonId: '' })
  }
  const actions: Column<AdminFlashcardSet> = {
    header: 'Thao Tác',
    cell: (set) => (
      <div className="flex">
        <IconLink icon={Eye} label="Xem" to={adminAddressOf('flashcardSet', { id: set.id })} />
        <IconLink
          icon={Pencil}
          label="Chỉnh sửa"
          to={adminAddressOf('flashcardSetEdit', { id: set.id })}
        />
        <IconButton icon={Trash2} label="Xóa" onClick={() => askToDelete(set)} />
      </div>
    ),
  }

  return (
    <>
      <PageTitle title="Bộ Thẻ Ghi Nhớ">
        <div className="flex flex-wrap gap-2">
          <Button look="secondary" onClick={() => openGeneration(null)}>
            <Sparkles aria-hidden className="size-5" /> Gen AI
          </Button>
          <Button look="secondary" onClick={() => openImport(null)}>
            <FileJson aria-hidden className="size-5" /> Import JSON
          </Button>
          <Link to={adminAddresses.flashcardSetCreate} className={buttonClass()}>
            <Plus aria-hidden className="size-5" /> Tạo mới
          </Link>
        </div>
      </PageTitle>
      <h2 className="mb-2 font-semibold">Bộ lọc</h2>
      <FilterBar>
        <LessonChoice lesson={lesson} onChange={chooseLesson} />
        <SelectField
          label="Loại Flashcard"
          value={query.type}
          onChange={(type) => filter({ type })}
        >
          <option value="">Tất cả</option>
          <option value="vocabulary">Từ vựng</option>
          <option value="sentence">Câu</option>
        </SelectField>
        <SelectField
          label="Trạng Thái"
          value={query.is_active}
          onChange={(is_active) => filter({ is_active })}
        >
          <option value="">Tất cả</option>
          <option value="1">Đang hoạt động</option>
          <option value="0">Không hoạt động</option>
        </SelectField>
      </FilterBar>
      <DataTable
        label="Bộ Thẻ Ghi Nhớ"
        columns={[...columns, actions]}
        rows={list.rows}
        loading={list.loading && <Loading label="Đang tải bộ thẻ ghi nhớ..." className="py-4" />}
        empty={list.hasLoaded && 'Không tìm thấy bộ thẻ ghi nhớ nào.'}
      />
      <Pagination currentPage={query.page} totalPages={list.lastPage} onPageChange={goToPage} />

      <DeleteDialog
        opening={deleting}
        title="Xóa Bộ Thẻ Ghi Nhớ"
        message={({ name }) =>
          `Bạn có chắc chắn muốn xóa bộ thẻ ghi nhớ "${name}"? Hành động này không thể hoàn tác.`
        }
        remove={({ id }) =>
          deleteAdminFlashcardSet(id).catch(toastFailure('Không thể xóa bộ thẻ ghi nhớ'))
        }
        onDeleted={() => {
          toast.success('Bộ thẻ ghi nhớ đã được xóa thành công')
          list.reload()
        }}
        closesAnyway
      />
      <RecordDialog opening={generating} title="Tạo Bộ Thẻ Ghi Nhớ bằng AI">
        {({ close }) => (
          <AiFlashcardSetGenerationForm
            onClose={close}
            onSuccess={() => {
              list.reload()
              close()
            }}
          />
        )}
      </RecordDialog>
      <FlashcardSetJsonImportModal opening={importing} onSuccess={list.reload} />
    </>
  )
}
