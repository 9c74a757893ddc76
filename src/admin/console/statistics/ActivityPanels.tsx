import { DetailCard } from '@/admin/kit/details'
import { type Column, DataTable } from '@/admin/kit/DataTable'
import { BarChart, LineChart } from '@/ui/charts'
import { activitySeries } from './csv'
import type { ActivityStatistics } from './service'
import { ChartPanel } from './SystemTabs'

interface PanelProps {
  title: string
  activity: ActivityStatistics
}

export const UserActivity = ({ title, activity }: PanelProps) => (
  <ChartPanel title={title}>
    <LineChart
      title="Hoạt động người dùng theo thời gian"
      labels={activity.labels}
      series={[
        { label: 'Người dùng hoạt động', data: activity.active_users, color: '54, 162, 235' },
        { label: 'Người dùng mới', data: activity.new_users, color: '75, 192, 192' },
      ]}
    />
  </ChartPanel>
)

export const LearningActivity = ({ title, activity }: PanelProps) => (
  <ChartPanel title={title}>
    <BarChart
      title="Hoạt động học tập theo thời gian"
      labels={activity.labels}
      series={[
        {
          label: 'Bài học đã hoàn thành',
          data: activity.lesson_completions,
          color: '255, 159, 64',
        },
        { label: 'Lượt thi', data: activity.exam_attempts, color: '153, 102, 255' },
      ]}
    />
  </ChartPanel>
)

interface DateRow {
  /** Index of the date in each series of figures. */
  id: number
}

export function TrendsTab({ activity }: { activity: ActivityStatistics }) {
  const columns: Column<DateRow>[] = [
    { header: 'Ngày', cell: ({ id: dateIndex }) => activity.labels[dateIndex] },
    ...activitySeries.map(({ name, label }) => ({
      header: label,
      cell: ({ id: dateIndex }: DateRow) => activity[name][dateIndex],
    })),
  ]
  return (
    <div className="space-y-4">
      <UserActivity title="Xu hướng tăng trưởng người dùng" activity={activity} />
      <LearningActivity title="Xu hướng hoạt động học tập" activity={activity} />
      <DetailCard title="Dữ liệu hoạt động">
        <DataTable
          label="Dữ liệu hoạt động"
          columns={columns}
          rows={activity.labels.map((_, dateIndex) => ({ id: dateIndex }))}
        />
      </DetailCard>
    </div>
  )
}
