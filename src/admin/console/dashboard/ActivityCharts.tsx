import { BarChart, LineChart } from '@/ui/charts'
import type { ActivityStatistics } from '../statistics/service'

const cardClass = 'min-w-0 rounded-xl border border-line p-4 text-lg font-semibold'

export const ActivityCharts = ({ activity }: { activity: ActivityStatistics }) => (
  <div className="grid gap-4 lg:grid-cols-2">
    <section className={cardClass}>
      <LineChart
        title="Hoạt Động Người Dùng Theo Thời Gian"
        labels={activity.labels}
        series={[
          { label: 'Người Dùng Hoạt Động', data: activity.active_users, color: '54, 162, 235' },
          { label: 'Người Dùng Mới', data: activity.new_users, color: '75, 192, 192' },
        ]}
      />
    </section>
    <section className={cardClass}>
      <BarChart
        title="Hoạt Động Học Tập Theo Thời Gian"
        labels={activity.labels}
        series={[
          {
            label: 'Hoàn Thành Bài Học',
            data: activity.lesson_completions,
            color: '255, 159, 64',
          },
          { label: 'Lượt Thi', data: activity.exam_attempts, color: '153, 102, 255' },
        ]}
      />
    </section>
  </div>
)
