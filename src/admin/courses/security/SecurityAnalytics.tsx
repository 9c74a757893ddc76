import { Ban, ChartColumn, Lock, Shield, Users } from 'lucide-react'
import { Tile } from '@/admin/kit/figures'
import { Notice } from '@/ui/Notice'
import { Loading } from '@/ui/states'
import { loadErrorText, useProtectedCourses } from './protectedCourses'

const notCountedByServer = '-'

export function SecurityAnalytics() {
  const protectedCourses = useProtectedCourses()
  if (protectedCourses.loading) return <Loading />
  const figures = [
    [Lock, 'Khóa học có mật khẩu', protectedCourses.passwordCount],
    [Shield, 'Khóa học Private', protectedCourses.privateCount],
    [Users, 'Đăng ký được kiểm soát', protectedCourses.enrollmentCount],
    [Ban, 'Truy cập bị từ chối', notCountedByServer],
  ] as const
  return (
    <>
      <h2 className="mb-4 flex items-center gap-2 text-lg font-semibold">
        <ChartColumn aria-hidden className="size-5 text-brand-strong" /> Thống kê bảo mật khóa học
      </h2>
      {protectedCourses.failure ? (
        <Notice kind="error">{loadErrorText}</Notice>
      ) : (
        <div className="grid gap-3 sm:grid-cols-2 lg:grid-cols-4">
          {figures.map(([Icon, label, value]) => (
            <Tile
              key={label}
              icon={<Icon aria-hidden className="size-6 shrink-0 text-brand-strong" />}
              label={label}
              value={value}
            />
          ))}
        </div>
      )}
    </>
  )
}
