import { KeepHeight } from '@/ui/KeepHeight'
import { Pagination } from '@/ui/Pagination'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { Card, Failure, Placeholder } from './parts'
import { SocialActivityItem } from './SocialActivityItem'
import { fetchLearningFeed, refusalOr } from './service'

/** Loads again with each change in whom the learner follows. */
export function LearningFeed({ follows = 0 }: { follows?: number }) {
  const { query, goToPage } = useListQuery({})
  const { rows, loading, failure, currentPage, lastPage } = usePagedList({
    query: { ...query, follows },
    load: ({ page }) => fetchLearningFeed(page),
    goToPage,
  })
  return (
    <Card title="Bảng tin học tập">
      <KeepHeight while={loading}>
        {loading ? (
          <Placeholder rows={5} />
        ) : failure ? (
          <Failure text={refusalOr(failure, 'Không thể tải bảng tin học tập')} />
        ) : rows.length === 0 ? (
          <p className="py-8 text-center text-slate-600">
            Chưa có hoạt động nào trong bảng tin của bạn. Hãy theo dõi thêm người dùng để cập nhật
            hoạt động học tập của họ.
          </p>
        ) : (
          <>
            <ul className="divide-y divide-line">
              {rows.map((activity) => (
                <SocialActivityItem key={activity.id} activity={activity} />
              ))}
            </ul>
            <Pagination currentPage={currentPage} totalPages={lastPage} onPageChange={goToPage} />
          </>
        )}
      </KeepHeight>
    </Card>
  )
}
