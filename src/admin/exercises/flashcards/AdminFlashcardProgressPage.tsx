import { ArrowLeft, RotateCcw } from 'lucide-react'
import { Link, useParams } from 'react-router'
import { adminAddressOf, adminAddresses } from '@/admin/addresses'
import { toEditableList } from '@/admin/kit/editableList'
import { isGone, reloadAfterChange } from '@/admin/kit/listChanges'
import { useOpening } from '@/admin/kit/opening'
import { Breadcrumb } from '@/admin/kit/Breadcrumb'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { createTimeFormatter } from '@/ui/times'
import { ConfirmDialog } from '@/admin/kit/overlays'
import { Badge, PageTitle } from '@/admin/kit/parts'
import { fetchAdminFlashcardSet } from '@/admin/records/flashcard/service'
import { Button, buttonClass } from '@/ui/Button'
import { IfLoadFailed, LoadFailure } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { EmptyState, Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import {
  FAMILIARITY_LEVELS,
  type LearnerProgress,
  groupByLearner,
  getFamiliarity,
} from './progress'
import { fetchFlashcardSetProgress, resetFlashcardProgress } from './service'
import type { FlashcardProgress } from './types'

const loadErrorText = 'Không thể tải dữ liệu tiến độ học'

export default function AdminFlashcardProgressPage() {
  const id = useParams().id!
  const setResponse = useLoaded(id, fetchAdminFlashcardSet)
  const progress = useLoaded(id, fetchFlashcardSetProgress)
  const [resetting, openResetDialog] = useOpening<FlashcardProgress['user']>()

  if (setResponse.loading || progress.loading) {
    return <Loading label="Đang tải dữ liệu tiến độ học..." />
  }
  const set = setResponse.data?.data
  if (!set) {
    return isGone(setResponse.failure) ? (
      <EmptyState title="Không tìm thấy bộ thẻ ghi nhớ." />
    ) : (
      <LoadFailure retry={setResponse.reload}>{loadErrorText}</LoadFailure>
    )
  }
  const rows = progress.data?.data
  const address = adminAddressOf('flashcardSet', { id })
  return (
    <>
      <Breadcrumb
        items={[
          { label: 'Trang Chủ', link: adminAddresses.home },
          { label: 'Bộ Thẻ Ghi Nhớ', link: adminAddresses.flashcardSets },
          { label: set.name, link: address },
          { label: 'Tiến Độ Học', link: adminAddressOf('flashcardProgress', { id }) },
        ]}
      />
      <PageTitle
        title={`Tiến Độ Học - ${set.name}`}
        text="Theo dõi tiến độ học của người dùng cho bộ thẻ ghi nhớ này."
      >
        <Link to={address} className={buttonClass('secondary')}>
          <ArrowLeft aria-hidden className="size-5" /> Quay Lại
        </Link>
      </PageTitle>
      {rows?.length === 0 && <EmptyState title="Chưa có dữ liệu tiến độ học nào." />}
      <IfLoadFailed of={progress}>{loadErrorText}</IfLoadFailed>
      <div className="space-y-6">
        {groupByLearner(rows ?? []).map((learner) => (
          <LearnerSection key={learner.user.id} learner={learner} onReset={openResetDialog} />
        ))}
      </div>

      <ConfirmDialog
        opening={resetting}
        reloadAfterFailure={progress.refreshSilently}
        title="Đặt Lại Tiến Độ Học"
        message={({ name }) =>
          `Bạn có chắc chắn muốn đặt lại tiến độ học của "${name}" cho bộ thẻ ghi nhớ này? Hành động này không thể hoàn tác.`
        }
        confirm="Đặt Lại"
        action={(user) => resetFlashcardProgress(id, { user_id: user.id })}
        errorText="Không thể đặt lại tiến độ học"
        onDone={() => {
          toast.success('Đã đặt lại tiến độ học thành công')
          void reloadAfterChange(toEditableList(progress, 'data'))
        }}
        closesAnyway
      />
    </>
  )
}

const formatReviewTime = createTimeFormatter((time) => time.toLocaleString('vi-VN'), 'N/A')

const columns: Column<FlashcardProgress>[] = [
  {
    header: 'Từ Vựng',
    cell: ({ vocabulary }) => (
      <>
        <p className="font-medium">{vocabulary?.word ?? '-'}</p>
        <p className="text-slate-600">{vocabulary?.meaning}</p>
      </>
    ),
  },
  {
    header: 'Mức Độ Quen Thuộc',
    cell: ({ familiarity_level }) => {
      const { label, tone } = getFamiliarity(familiarity_level)
      return <Badge tone={tone}>{label}</Badge>
    },
  },
  { header: 'Số Lần Ôn Tập', cell: ({ review_count }) => review_count },
  {
    header: 'Lần Ôn Tập Tiếp Theo',
    cell: ({ next_review_at }) => formatReviewTime(next_review_at),
  },
]

interface LearnerSectionProps {
  learner: LearnerProgress
  onReset: (user: FlashcardProgress['user']) => void
}

function LearnerSection({ learner: { user, rows, countsByLevel }, onReset }: LearnerSectionProps) {
  const figures = [
    { label: 'Tổng số', tone: 'grey' as const, count: rows.length },
    ...FAMILIARITY_LEVELS.map((level, i) => ({ ...level, count: countsByLevel[i] })),
  ]
  return (
    <section className="rounded-xl border border-line p-4">
      <div className="mb-4 flex flex-wrap items-center justify-between gap-3">
        <div className="min-w-0 wrap-anywhere">
          <h2 className="text-lg font-semibold">{user.name}</h2>
          <p className="text-slate-600">{user.email}</p>
        </div>
        <Button look="secondary" onClick={() => onReset(user)}>
          <RotateCcw aria-hidden className="size-5" /> Đặt Lại Tiến Độ
        </Button>
      </div>
      <dl className="mb-4 flex flex-wrap gap-x-6 gap-y-3">
        {figures.map(({ label, tone, count }) => (
          <div key={label} className="flex flex-col-reverse items-center">
            <dt>
              <Badge tone={tone}>{label}</Badge>
            </dt>
            <dd className="text-2xl font-bold">{count}</dd>
          </div>
        ))}
      </dl>
      <DataTable label={user.name} columns={columns} rows={rows} />
    </section>
  )
}
