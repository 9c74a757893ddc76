import { Activity, Clock, GraduationCap, Library, type LucideIcon, Users } from 'lucide-react'
import type { SystemStatistics } from './service'

export function formatDuration(seconds: number | null | undefined) {
  const minutes = Math.floor((seconds ?? 0) / 60)
  return `${Math.floor(minutes / 60)}h ${minutes % 60}m`
}

interface FigureCardProps {
  icon: LucideIcon
  title: string
  value: number | string
  details: [label: string, value: number | string][]
}

const FigureCard = ({ icon: Icon, title, value, details }: FigureCardProps) => (
  <section className="rounded-xl border border-line p-4">
    <h2 className="flex items-center gap-2 text-sm font-medium text-slate-700">
      <Icon aria-hidden className="size-5 text-brand-strong" />
      {title}
    </h2>
    <p className="my-2 text-3xl font-bold">{value}</p>
    <dl className="max-w-xs space-y-1 text-sm">
      {details.map(([label, detail]) => (
        <div key={label} className="flex justify-between gap-3">
          <dt className="text-slate-600">{label}</dt>
          <dd className="font-medium">{detail}</dd>
        </div>
      ))}
    </dl>
  </section>
)

export const SystemOverview = ({ figures }: { figures: SystemStatistics }) => (
  <div className="space-y-4">
    <div className="grid gap-4 md:grid-cols-2 lg:grid-cols-4">
      <FigureCard
        icon={Users}
        title="Tổng Người Dùng"
        value={figures.total_users}
        details={[
          ['Mới hôm nay:', figures.new_users_today],
          ['Mới tuần này:', figures.new_users_this_week],
        ]}
      />
      <FigureCard
        icon={Activity}
        title="Người Dùng Hoạt Động"
        value={figures.active_today}
        details={[
          ['Tuần này:', figures.active_this_week],
          ['Tháng này:', figures.active_this_month],
        ]}
      />
      <FigureCard
        icon={Library}
        title="Nội Dung"
        value={figures.total_courses}
        details={[
          ['Bài học:', figures.total_lessons],
          ['Từ vựng:', figures.total_vocabularies],
        ]}
      />
      <FigureCard
        icon={GraduationCap}
        title="Hoạt Động Học Tập"
        value={figures.completed_lessons}
        details={[
          ['Lượt thi:', figures.exam_attempts],
          ['Buổi luyện tập:', figures.practice_sessions],
        ]}
      />
    </div>
    <FigureCard
      icon={Clock}
      title="Thời Gian Học"
      value={formatDuration(figures.total_study_time)}
      details={[['Trung bình mỗi người dùng:', formatDuration(figures.avg_study_time_per_user)]]}
    />
  </div>
)
