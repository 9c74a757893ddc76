import { useState } from 'react'
import { useLoaded } from '@/ui/useLoaded'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import { PageTitle } from '@/admin/kit/parts'
import { ActivityFilters, lastThirtyDays } from '../statistics/ActivityFilters'
import { fetchActivityStatistics, fetchSystemStatistics } from '../statistics/service'
import { ActivityCharts } from './ActivityCharts'
import { SystemOverview } from './SystemOverview'

const AdminDashboardPage = () => (
  <AdminOnly heading="Truy Cập Không Được Phép" text="Bạn không có quyền xem trang này">
    <Dashboard />
  </AdminOnly>
)
export default AdminDashboardPage

function Dashboard() {
  const [query, setQuery] = useState(lastThirtyDays)
  const system = useLoaded(null, fetchSystemStatistics, () =>
    toast.error('Không thể tải thống kê hệ thống'),
  )
  const activity = useLoaded(query, fetchActivityStatistics, () =>
    toast.error('Không thể tải thống kê hoạt động'),
  )

  return (
    <>
      {(system.data || system.loading) && (
        <>
          <PageTitle title="Tổng Quan Hệ Thống" />
          {/* Reserve the space of the figures while they load, so that the page doesn't jump. */}
          <div className="grid *:[grid-area:1/1]">
            {!system.data && <Loading />}
            <div className={system.data ? '' : 'invisible'}>
              <SystemOverview figures={system.data ?? {}} />
            </div>
          </div>
        </>
      )}
      <IfLoadFailed of={system}>Không thể tải thống kê hệ thống.</IfLoadFailed>

      <h1 className="mt-8 mb-5 text-2xl font-bold">Xu Hướng Hoạt Động</h1>
      <ActivityFilters
        periodLabel="Khoảng thời gian"
        query={query}
        onChange={setQuery}
        activity={activity}
      />
      {activity.data ? (
        <ActivityCharts activity={activity.data} />
      ) : (
        activity.loading && <Loading />
      )}
    </>
  )
}
