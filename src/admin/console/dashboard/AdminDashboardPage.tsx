import { useState } from 'react'
import { useLoaded } from '@/ui/newest'
import { Loading } from '@/ui/states'
import { toastFailure } from '@/ui/toast'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import { PageTitle } from '@/admin/kit/parts'
import { ActivityFilters, lastThirtyDays } from '../statistics/ActivityFilters'
import {
  type ActivityQuery,
  fetchActivityStatistics,
  fetchSystemStatistics,
} from '../statistics/service'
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
  const system = useLoaded(null, loadSystem)
  const activity = useLoaded(query, loadActivity)

  return (
    <>
      {(system.data || system.loading) && (
        <>
          <PageTitle title="Tổng Quan Hệ Thống" />
          {/* While they load, the figures already take up their place. */}
          <div className="grid *:[grid-area:1/1]">
            {!system.data && <Loading />}
            <div className={system.data ? '' : 'invisible'}>
              <SystemOverview figures={system.data ?? {}} />
            </div>
          </div>
        </>
      )}

      <h1 className="mt-8 mb-5 text-2xl font-bold">Xu Hướng Hoạt Động</h1>
      <ActivityFilters periodLabel="Khoảng thời gian" query={query} onChange={setQuery} />
      {activity.data ? (
        <ActivityCharts activity={activity.data} />
      ) : (
        activity.loading && <Loading />
      )}
    </>
  )
}

const loadSystem = () =>
  fetchSystemStatistics().catch(toastFailure('Không thể tải thống kê hệ thống'))

const loadActivity = (query: ActivityQuery) =>
  fetchActivityStatistics(query).catch(toastFailure('Không thể tải thống kê hoạt động'))
