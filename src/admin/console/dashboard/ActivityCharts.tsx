import {
  BarElement,
  CategoryScale,
  Chart,
  Filler,
  Legend,
  LineElement,
  LinearScale,
  PointElement,
  Title,
  Tooltip,
} from 'chart.js'
import type { ReactNode } from 'react'
import { Bar, Line } from 'react-chartjs-2'
import type { ActivityStatistics } from './service'

Chart.register(
  BarElement,
  CategoryScale,
  Filler,
  Legend,
  LineElement,
  LinearScale,
  PointElement,
  Title,
  Tooltip,
)
Chart.defaults.font.family = "'Inter Variable', sans-serif"

const optionsFor = (title: string) => ({
  responsive: true,
  maintainAspectRatio: false,
  plugins: { legend: { position: 'top' as const }, title: { display: true, text: title } },
  scales: { y: { beginAtZero: true, ticks: { precision: 0 } } },
})

const line = (label: string, data: number[], color: string) => ({
  label,
  data,
  borderColor: `rgba(${color}, 1)`,
  backgroundColor: `rgba(${color}, 0.2)`,
  fill: true,
  tension: 0.4,
})

const bars = (label: string, data: number[], color: string) => ({
  label,
  data,
  backgroundColor: `rgba(${color}, 0.7)`,
})

const Card = ({ children }: { children: ReactNode }) => (
  <div className="h-80 min-w-0 rounded-xl border border-line p-3">{children}</div>
)

const usersTitle = 'Hoạt Động Người Dùng Theo Thời Gian'
const learningTitle = 'Hoạt Động Học Tập Theo Thời Gian'

export const ActivityCharts = ({ activity }: { activity: ActivityStatistics }) => (
  <div className="grid gap-4 lg:grid-cols-2">
    <Card>
      <Line
        aria-label={usersTitle}
        options={optionsFor(usersTitle)}
        data={{
          labels: activity.labels,
          datasets: [
            line('Người Dùng Hoạt Động', activity.active_users, '54, 162, 235'),
            line('Người Dùng Mới', activity.new_users, '75, 192, 192'),
          ],
        }}
      />
    </Card>
    <Card>
      <Bar
        aria-label={learningTitle}
        options={optionsFor(learningTitle)}
        data={{
          labels: activity.labels,
          datasets: [
            bars('Hoàn Thành Bài Học', activity.lesson_completions, '255, 159, 64'),
            bars('Lượt Thi', activity.exam_attempts, '153, 102, 255'),
          ],
        }}
      />
    </Card>
  </div>
)
