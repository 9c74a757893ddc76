import { Activity, Clock, GraduationCap, Library, Users } from 'lucide-react'
import { FigureCard } from '@/admin/kit/figures'
import type { SystemStatistics } from '../statistics/service'

export function formatDuration(seconds: number | null | undefined) {
  const minutes = Math.floor((seconds ?? 0) / 60)
  return `${Math.floor(minutes / 60)}h ${minutes % 60}m`
}

export const SystemOverview = ({ figures }: { figures: Partial<SystemStatistics> }) => (
  <div className="grid gap-4 md:grid-cols-2 lg:grid-cols-3">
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
    <FigureCard
      icon={Clock}
      title="Thời Gian Học"
      value={formatDuration(figures.total_study_time)}
      details={[['Trung bình mỗi người dùng:', formatDuration(figures.avg_study_time_per_user)]]}
    />
  </div>
)
