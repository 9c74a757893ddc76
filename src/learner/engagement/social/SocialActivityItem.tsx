import {
  Bookmark,
  CircleCheck,
  CircleQuestionMark,
  GraduationCap,
  type LucideIcon,
} from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { addressOf } from '@/addresses'
import { createTimeFormatter } from '@/ui/times'
import { UserLink } from './parts'
import type { SocialActivity } from './service'

const typeIcons: Record<string, [icon: LucideIcon, colours: string]> = {
  lesson_completion: [CircleCheck, 'bg-green-100 text-green-800'],
  course_enrollment: [GraduationCap, 'bg-blue-100 text-blue-800'],
  streak_achievement: [Bookmark, 'bg-yellow-100 text-yellow-800'],
}

export function SocialActivityIcon({ type }: { type: string }) {
  const [Icon, colorClass] = typeIcons[type] ?? [CircleQuestionMark, 'bg-slate-200 text-slate-700']
  return (
    <span
      className={`flex size-10 shrink-0 items-center justify-center rounded-full ${colorClass}`}
    >
      <Icon aria-hidden className="size-5" />
    </span>
  )
}

/** The course page also accepts an id in place of the slug. */
const CourseLink = ({ id, children }: { id: number | null | undefined; children: ReactNode }) =>
  id && children ? (
    <Link to={addressOf('course', { slug: id })} className="font-medium text-link hover:underline">
      {children}
    </Link>
  ) : (
    children
  )

function renderActivityText({ type, data }: SocialActivity) {
  const { course_id, course_name, lesson_name, streak_days } = data ?? {}
  const course = <CourseLink id={course_id}>{course_name}</CourseLink>
  if (type === 'lesson_completion') {
    return (
      <>
        đã hoàn thành bài học <CourseLink id={course_id}>{lesson_name}</CourseLink> trong khóa học{' '}
        {course}
      </>
    )
  }
  if (type === 'course_enrollment') return <>đã đăng ký khóa học {course}</>
  if (type === 'streak_achievement') {
    return (
      <>
        đã đạt <b className="text-orange-800">{streak_days} ngày</b> học tập liên tục
      </>
    )
  }
  return 'đã có hoạt động mới'
}

const formatDateTime = createTimeFormatter((time) => time.toLocaleString('vi-VN'), '')

export const SocialActivityItem = ({ activity }: { activity: SocialActivity }) => (
  <li className="flex gap-3 py-3">
    <SocialActivityIcon type={activity.type} />
    <div className="min-w-0">
      <p>
        <UserLink user={activity.user} /> {renderActivityText(activity)}
      </p>
      <time dateTime={activity.created_at ?? undefined} className="text-sm text-slate-600">
        {formatDateTime(activity.created_at)}
      </time>
    </div>
  </li>
)
