import { useParams } from 'react-router'
import { toArray } from '@/api/responses'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { isGone } from '@/admin/kit/listChanges'
import { Breadcrumb } from '@/admin/kit/Breadcrumb'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { DetailCard, DetailLinks, DetailValues } from '@/admin/kit/details'
import { ActiveBadge, PageTitle } from '@/admin/kit/parts'
import { fetchAdminFlashcardSet } from '@/admin/records/flashcard/service'
import type { AdminLesson } from '@/admin/records/course/types'
import type { AdminFlashcardSet, InSet } from '@/admin/records/flashcard/types'
import type { Sentence } from '@/admin/records/sentence/types'
import type { Vocabulary } from '@/admin/records/vocabulary/types'
import { storageUrl } from '@/api/media'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { type Loaded, useLoaded } from '@/ui/useLoaded'
import { EmptyState, Loading } from '@/ui/states'
import { fetchLessonOfSet } from './service'
import { TypeBadge } from './TypeBadge'

export default function AdminFlashcardSetDetailPage() {
  const loaded = useLoaded(useParams().id!, fetchAdminFlashcardSet)
  const { data, loading, failure } = loaded
  if (loading && !failure) return <Loading label="Đang tải thông tin bộ thẻ ghi nhớ..." />
  if (data) return <Details key={data.data.id} set={data.data} />
  return isGone(failure) ? (
    <EmptyState title="Không tìm thấy bộ thẻ ghi nhớ." />
  ) : (
    <IfLoadFailed of={loaded}>Không thể tải thông tin bộ thẻ ghi nhớ</IfLoadFailed>
  )
}

function Details({ set }: { set: AdminFlashcardSet }) {
  const { id, name, description, type, thumbnail } = set
  const lesson = useLoaded(null, () => fetchLessonOfSet(set))
  return (
    <>
      <Breadcrumb
        items={[
          { label: 'Trang Chủ', link: adminAddresses.home },
          { label: 'Bộ Thẻ Ghi Nhớ', link: adminAddresses.flashcardSets },
          { label: name, link: adminAddressOf('flashcardSet', { id }) },
        ]}
      />
      <PageTitle title={name}>
        <DetailLinks
          editAt={adminAddressOf('flashcardSetEdit', { id })}
          backTo={adminAddresses.flashcardSets}
        />
      </PageTitle>
      <div className="mb-5 grid gap-5 lg:grid-cols-3">
        <DetailCard title="Thông Tin Chung" className="lg:col-span-2">
          <DetailValues
            values={[
              ['Tên Bộ Thẻ', name],
              ['Bài Học', <LessonName key="lesson" lesson={lesson} />],
              ['Loại', <TypeBadge key="type" type={type} />],
              ['Trạng Thái', <ActiveBadge key="active" isActive={set.is_active} />],
              ['Mô Tả', description || 'Không có mô tả'],
            ]}
          />
        </DetailCard>
        <DetailCard title="Hình Ảnh Đại Diện">
          {thumbnail ? (
            <img src={storageUrl(thumbnail)} alt={name} className="max-h-60 rounded-xl" />
          ) : (
            'Không có hình ảnh'
          )}
        </DetailCard>
      </div>
      <FlashcardTable set={set} />
    </>
  )
}

const LessonName = ({ lesson }: { lesson: Loaded<AdminLesson | undefined> }) =>
  lesson.failure ? (
    <IfLoadFailed of={lesson}>Không thể tải bài học.</IfLoadFailed>
  ) : (
    (lesson.data?.name ?? (lesson.loading ? 'Đang tải...' : 'Chưa có bài học'))
  )

type Numbered<Item> = InSet<Item> & { place: number }

/** Sorts the items by their order in the set and numbers them, starting at 1. */
const sortAndNumber = <Item,>(items: InSet<Item>[] | null | undefined): Numbered<Item>[] =>
  [...toArray(items)]
    .sort((a, b) => (a.pivot?.order ?? 0) - (b.pivot?.order ?? 0))
    .map((item, i) => ({ ...item, place: i + 1 }))

const place = { header: 'STT', cell: (row: { place: number }) => row.place }

const sentenceColumns: Column<Numbered<Sentence>>[] = [
  place,
  { header: 'Câu Tiếng Anh', cell: ({ name }) => name },
  { header: 'Nghĩa Tiếng Việt', cell: ({ translate_vn }) => translate_vn },
  { header: 'IPA', cell: ({ ipa }) => ipa || '-' },
  { header: 'Ngữ cảnh', cell: ({ pivot }) => pivot?.context || '-' },
]

const wordColumns: Column<Numbered<Vocabulary>>[] = [
  place,
  { header: 'Từ Vựng', cell: ({ word }) => word },
  { header: 'Nghĩa', cell: ({ word_vn }) => word_vn || '-' },
  { header: 'IPA', cell: ({ ipa }) => ipa || '-' },
  { header: 'Từ loại', cell: ({ word_type }) => word_type || '-' },
]

const FlashcardTable = ({ set }: { set: AdminFlashcardSet }) =>
  set.type === 'sentence' ? (
    <DetailCard title="Câu" aside={`Tổng số: ${set.sentences?.length ?? 0}`}>
      <DataTable
        label="Câu"
        columns={sentenceColumns}
        rows={sortAndNumber(set.sentences)}
        empty="Bộ thẻ này chưa có câu nào."
      />
    </DetailCard>
  ) : (
    <DetailCard title="Từ Vựng" aside={`Tổng số: ${set.vocabularies?.length ?? 0}`}>
      <DataTable
        label="Từ Vựng"
        columns={wordColumns}
        rows={sortAndNumber(set.vocabularies)}
        empty="Bộ thẻ này chưa có từ vựng nào."
      />
    </DetailCard>
  )
