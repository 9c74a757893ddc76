import { BookOpen, Download, Filter, GraduationCap, TrendingUp, Users } from 'lucide-react'
import { useState } from 'react'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import { PageTitle } from '@/admin/kit/parts'
import { Button } from '@/ui/Button'
import { useLoaded } from '@/ui/useLoaded'
import { saveFile } from '@/ui/saveFile'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { Loading } from '@/ui/states'
import { TabBar } from '@/ui/TabBar'
import { toast } from '@/ui/toast'
import { ActivityFilters, lastThirtyDays } from './ActivityFilters'
import { LearningActivity, TrendsTab, UserActivity } from './ActivityPanels'
import { toCsv } from './csv'
import { type ActivityQuery, fetchActivityStatistics, fetchSystemStatistics } from './service'
import { ContentTab, LearningTab, UsersTab } from './SystemTabs'

const AdminStatisticsPage = () => (
  <AdminOnly heading="Truy cập không được phép" text="Bạn không có quyền xem trang này">
    <Statistics />
  </AdminOnly>
)
export default AdminStatisticsPage

const tabs = [
  { value: 'users', icon: Users, label: 'Thống kê người dùng' },
  { value: 'content', icon: BookOpen, label: 'Thống kê nội dung' },
  { value: 'learning', icon: GraduationCap, label: 'Hoạt động học tập' },
  { value: 'trends', icon: TrendingUp, label: 'Xu hướng' },
]

function Statistics() {
  const [query, setQuery] = useState(lastThirtyDays)
  const [tab, setTab] = useState('users')
  const system = useLoaded(null, fetchSystemStatistics, () =>
    toast.error('Không thể tải thống kê hệ thống'),
  )
  const loaded = useLoaded(query, loadActivity, () =>
    toast.error('Failed to fetch activity statistics'),
  )
  const figures = system.data
  const activity = loaded.data?.activity

  return (
    <>
      <PageTitle title="Thống kê & Báo cáo">
        <Button disabled={!loaded.data} onClick={() => exportCsv(loaded.data!)}>
          <Download aria-hidden className="size-5" /> Xuất dữ liệu
        </Button>
      </PageTitle>
      <section aria-labelledby="statistics-filters">
        <h2 id="statistics-filters" className="mb-2 font-semibold">
          Khoảng thời gian & Bộ lọc
        </h2>
        <ActivityFilters periodLabel="Chu kỳ" query={query} onChange={setQuery} activity={loaded}>
          <Button look="secondary" onClick={loaded.reload}>
            <Filter aria-hidden className="size-5" /> Áp dụng bộ lọc
          </Button>
        </ActivityFilters>
      </section>
      <IfLoadFailed of={system}>Không thể tải thống kê hệ thống.</IfLoadFailed>
      {!figures && !activity && (system.loading || loaded.loading) ? (
        <Loading />
      ) : (
        <TabBar tabs={tabs} value={tab} onChange={setTab}>
          {figures && tab === 'users' && (
            <UsersTab totals={figures}>
              {activity && (
                <UserActivity title="Xu hướng hoạt động người dùng" activity={activity} />
              )}
            </UsersTab>
          )}
          {figures && tab === 'content' && <ContentTab totals={figures} />}
          {figures && tab === 'learning' && (
            <LearningTab totals={figures}>
              {activity && (
                <LearningActivity title="Xu hướng hoạt động học tập" activity={activity} />
              )}
            </LearningTab>
          )}
          {activity && tab === 'trends' && <TrendsTab activity={activity} />}
        </TabBar>
      )}
    </>
  )
}

/**
 * Returns the figures with their query. An export needs this query for the file name, because the filters may have
 * changed since.
 */
const loadActivity = async (loadedQuery: ActivityQuery) => ({
  loadedQuery,
  activity: await fetchActivityStatistics(loadedQuery),
})

function exportCsv({ loadedQuery, activity }: Awaited<ReturnType<typeof loadActivity>>) {
  if (!activity.labels.length) return
  const name = `thong-ke-hoat-dong-${loadedQuery.period}-${loadedQuery.start_date}-den-${loadedQuery.end_date}.csv`
  saveFile(name, toCsv(activity), 'text/csv;charset=utf-8;')
}
