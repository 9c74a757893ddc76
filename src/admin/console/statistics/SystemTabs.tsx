import {
  Activity,
  BookOpen,
  CircleCheck,
  Clock,
  GraduationCap,
  Languages,
  Library,
  TrendingUp,
  Users,
} from 'lucide-react'
import type { ReactNode } from 'react'
import { DetailCard } from '@/admin/kit/details'
import { FigureCard } from '@/admin/kit/figures'
import { DoughnutChart, PieChart } from '@/ui/charts'
import { formatDuration, formatPercent, ratio } from './figures'
import type { SystemStatistics } from './service'

interface TabProps {
  totals: SystemStatistics
  /** A chart for the selected period. */
  children?: ReactNode
}

const Cards = ({ children }: { children: ReactNode }) => (
  <div className="mb-4 grid gap-4 md:grid-cols-3">{children}</div>
)

export const ChartPanel = ({ title, children }: { title: string; children: ReactNode }) => (
  <DetailCard title={title} className="min-w-0">
    <div className="text-sm text-slate-600">{children}</div>
  </DetailCard>
)

export const UsersTab = ({ totals, children }: TabProps) => (
  <>
    <Cards>
      <FigureCard
        icon={Users}
        title="Tổng người dùng"
        value={totals.total_users}
        details={[
          ['Mới hôm nay:', totals.new_users_today],
          ['Mới tuần này:', totals.new_users_this_week],
          ['Mới tháng này:', totals.new_users_this_month],
        ]}
      />
      <FigureCard
        icon={Activity}
        title="Người dùng hoạt động"
        value={totals.active_today}
        details={[
          ['Tuần này:', totals.active_this_week],
          ['Tháng này:', totals.active_this_month],
          ['Tỷ lệ giữ chân:', formatPercent(totals.active_this_month, totals.total_users)],
        ]}
      />
      <FigureCard
        icon={TrendingUp}
        title="Tăng trưởng người dùng"
        value={totals.new_users_this_month}
        details={[
          ['Tỷ lệ tăng trưởng:', formatPercent(totals.new_users_this_month, totals.total_users)],
        ]}
      />
    </Cards>
    <div className="grid gap-4 lg:grid-cols-2">
      <ChartPanel title="Phân bố người dùng">
        <PieChart
          title="Phân bố hoạt động người dùng"
          segments={[
            { label: 'Hoạt động hôm nay', value: totals.active_today, color: '54, 162, 235' },
            {
              label: 'Hoạt động tuần này',
              value: totals.active_this_week - totals.active_today,
              color: '75, 192, 192',
            },
            {
              label: 'Hoạt động tháng này',
              value: totals.active_this_month - totals.active_this_week,
              color: '255, 206, 86',
            },
            {
              label: 'Không hoạt động',
              value: totals.total_users - totals.active_this_month,
              color: '201, 203, 207',
            },
          ]}
        />
      </ChartPanel>
      {children}
    </div>
  </>
)

export const ContentTab = ({ totals }: TabProps) => (
  <>
    <Cards>
      <FigureCard
        icon={Library}
        title="Tổng khóa học"
        value={totals.total_courses}
        details={[['Trung bình bài học/khóa:', ratio(totals.total_lessons, totals.total_courses)]]}
      />
      <FigureCard
        icon={BookOpen}
        title="Tổng bài học"
        value={totals.total_lessons}
        details={[
          ['Bài học đã hoàn thành:', totals.completed_lessons],
          ['Tỷ lệ hoàn thành:', formatPercent(totals.completed_lessons, totals.total_lessons)],
        ]}
      />
      <FigureCard
        icon={Languages}
        title="Tổng từ vựng"
        value={totals.total_vocabularies}
        details={[]}
      />
    </Cards>
    <ChartPanel title="Phân bố nội dung">
      <DoughnutChart
        title="Phân bố loại nội dung"
        segments={[
          { label: 'Khóa học', value: totals.total_courses, color: '54, 162, 235' },
          { label: 'Bài học', value: totals.total_lessons, color: '75, 192, 192' },
          { label: 'Từ vựng', value: totals.total_vocabularies, color: '255, 159, 64' },
        ]}
      />
    </ChartPanel>
  </>
)

const averageText = 'Trung bình mỗi người dùng:'
const averageDecimals = 1

export const LearningTab = ({ totals, children }: TabProps) => (
  <>
    <Cards>
      <FigureCard
        icon={CircleCheck}
        title="Bài học đã hoàn thành"
        value={totals.completed_lessons}
        details={[
          [averageText, ratio(totals.completed_lessons, totals.total_users, averageDecimals)],
        ]}
      />
      <FigureCard
        icon={GraduationCap}
        title="Lượt thi"
        value={totals.exam_attempts}
        details={[[averageText, ratio(totals.exam_attempts, totals.total_users, averageDecimals)]]}
      />
      <FigureCard
        icon={Clock}
        title="Tổng thời gian học"
        value={formatDuration(totals.total_study_time)}
        details={[[averageText, formatDuration(totals.avg_study_time_per_user)]]}
      />
    </Cards>
    {children}
  </>
)
