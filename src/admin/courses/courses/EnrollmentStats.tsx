import { toArray } from '@/api/responses'
import { Tile } from '@/admin/kit/figures'
import { formatDate } from '@/admin/kit/formats'
import type { CourseEnrollmentStats } from './service'

export function EnrollmentStats({ stats }: { stats: CourseEnrollmentStats }) {
  const { total_enrollments, recent_enrollments, enrollment_trend } = stats
  const trend = toArray(enrollment_trend)
  return (
    <>
      <div className="grid gap-3 sm:grid-cols-3">
        <Tile label="Tổng học viên" value={total_enrollments} />
        <Tile label="Đăng ký gần đây (7 ngày qua)" value={recent_enrollments} />
        <Tile label="Xu hướng (điểm dữ liệu)" value={trend.length} />
      </div>
      {trend.length > 0 && (
        <section className="mt-5">
          <h3 className="mb-2 font-semibold">Xu hướng đăng ký theo ngày</h3>
          <ul className="divide-y divide-line">
            {trend.map(({ date, count }) => (
              <li key={date} className="flex justify-between py-2">
                <span>{formatDate(date)}</span>
                <span>{count} đăng ký</span>
              </li>
            ))}
          </ul>
        </section>
      )}
    </>
  )
}
