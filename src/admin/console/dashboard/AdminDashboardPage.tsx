import { useState } from 'react'
import { SelectField, TextField } from '@/ui/fields'
import { useLoaded } from '@/ui/newest'
import { Loading } from '@/ui/states'
import { toastFailure } from '@/ui/toast'
import { AdminOnly } from '@/admin/kit/AdminOnly'
import { FilterBar, Options, PageTitle } from '@/admin/kit/parts'
import { ActivityCharts } from './ActivityCharts'
import { type ActivityQuery, fetchActivityStatistics, fetchSystemStatistics } from './service'
import { SystemOverview } from './SystemOverview'

const AdminDashboardPage = () => (
  <AdminOnly heading="Truy Cập Không Được Phép" text="Bạn không có quyền xem trang này">
    <Dashboard />
  </AdminOnly>
)
export default AdminDashboardPage

const periods: { value: ActivityQuery['period']; label: string }[] = [
  { value: 'daily', label: 'Hàng ngày' },
  { value: 'weekly', label: 'Hàng tuần' },
  { value: 'monthly', label: 'Hàng tháng' },
]

const day = 86_400_000
const dateOf = (time: number) => new Date(time).toISOString().slice(0, 10)

const lastThirtyDays = (): ActivityQuery => ({
  period: 'daily',
  start_date: dateOf(Date.now() - 30 * day),
  end_date: dateOf(Date.now()),
})

function Dashboard() {
  const [query, setQuery] = useState(lastThirtyDays)
  const change = (part: Partial<ActivityQuery>) => setQuery((old) => ({ ...old, ...part }))
  const system = useLoaded(null, loadSystem)
  const activity = useLoaded(query, loadActivity)

  return (
    <>
      {system.data ? (
        <>
          <PageTitle title="Tổng Quan Hệ Thống" />
          <SystemOverview figures={system.data} />
        </>
      ) : (
        system.loading && <Loading />
      )}

      <h1 className="mt-8 mb-5 text-2xl font-bold">Xu Hướng Hoạt Động</h1>
      <FilterBar>
        <SelectField
          label="Khoảng thời gian"
          value={query.period}
          onChange={(period) => change({ period: period as ActivityQuery['period'] })}
        >
          <Options of={periods} />
        </SelectField>
        <TextField
          label="Ngày bắt đầu"
          type="date"
          value={query.start_date}
          onChange={(start_date) => change({ start_date })}
        />
        <TextField
          label="Ngày kết thúc"
          type="date"
          value={query.end_date}
          onChange={(end_date) => change({ end_date })}
        />
      </FilterBar>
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
