import { TrendingUp, UserPlus, Users } from 'lucide-react'
import { useState } from 'react'
import { withStatistics } from '@/admin/kit/editableList'
import { useDialogLock } from '@/admin/kit/formContext'
import { reloadAfterChange } from '@/admin/kit/listChanges'
import { useRemoval } from '@/admin/kit/rowActions'
import type { AdminCourse } from '@/admin/records/course/types'
import { Button } from '@/ui/Button'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { type Message, Notice } from '@/ui/Notice'
import { TabBar } from '@/ui/TabBar'
import { useLoaded } from '@/ui/useLoaded'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { AddStudentForm, type SearchMethod } from './AddStudentForm'
import { EnrollmentStats } from './EnrollmentStats'
import { EnrolledStudents } from './EnrolledStudents'
import {
  type CourseStudent,
  fetchAdminCourseEnrollmentStats,
  fetchAdminCourseStudents,
  unenrollAdminCourseStudent,
} from './service'

const loadErrorText = 'Không thể tải dữ liệu đăng ký'

const logLoadFailure = (failure: unknown) =>
  console.error('Error fetching enrollment data:', failure)

interface CourseEnrollmentManagerProps {
  course: AdminCourse
  /** Called after a student was enrolled or unenrolled. */
  onChanged: () => void
  onClose: () => void
}

/** The content of the dialog that manages the students of a course. */
export function CourseEnrollmentManager({
  course,
  onChanged,
  onClose,
}: CourseEnrollmentManagerProps) {
  const [message, setMessage] = useState<Message>()
  const [tab, setTab] = useState<'students' | 'stats' | 'addStudent'>('students')
  const [method, setMethod] = useState<SearchMethod>('userId')

  const statsResponse = useLoaded(course.id, fetchAdminCourseEnrollmentStats, logLoadFailure)
  const stats = statsResponse.data
  const { query, filter, goToPage } = useListQuery({ search: '' })
  const students = usePagedList({
    query,
    load: (pageQuery) => fetchAdminCourseStudents(course.id, pageQuery),
    onFailure: logLoadFailure,
    goToPage,
  })

  const studentList = withStatistics(students, statsResponse, () => {
    students.reload()
    onChanged()
  })
  const [unenroll, isUnenrolling] = useRemoval<CourseStudent>({
    list: studentList,
    question: 'Bạn có chắc muốn hủy đăng ký khóa học cho học viên này?',
    remove: ({ id }) => unenrollAdminCourseStudent(course.id, id),
    onDone: () => setMessage({ kind: 'success', text: 'Đã hủy đăng ký thành công' }),
    onFailure(failure) {
      console.error('Error unenrolling student:', failure)
      setMessage({ kind: 'error', text: 'Có lỗi xảy ra khi hủy đăng ký' })
    },
  })
  // After closing, nobody would see the message about a failure.
  const isLocked = useDialogLock(studentList.rows.some(isUnenrolling))

  const tabs = [
    {
      value: 'students',
      icon: Users,
      label: `Danh sách học viên${stats ? ` (${stats.total_students ?? 0})` : ''}`,
    },
    { value: 'stats', icon: TrendingUp, label: 'Thống kê' },
    { value: 'addStudent', icon: UserPlus, label: 'Thêm học viên' },
  ] as const

  return (
    <div className="space-y-4">
      <p className="font-semibold">{course.name}</p>
      {message && <Notice kind={message.kind}>{message.text}</Notice>}
      <TabBar tabs={tabs} value={tab} onChange={setTab}>
        {tab === 'students' && (
          <EnrolledStudents
            list={studentList}
            loadErrorText={loadErrorText}
            query={query}
            onSearch={(search) => filter({ search })}
            unenroll={unenroll}
            isUnenrolling={isUnenrolling}
          />
        )}
        {tab === 'stats' && stats && <EnrollmentStats stats={stats} />}
        {tab === 'stats' && !stats && (
          <IfLoadFailed of={statsResponse}>{loadErrorText}</IfLoadFailed>
        )}
        {tab === 'addStudent' && (
          <AddStudentForm
            course={course}
            method={method}
            onMethodChange={setMethod}
            onMessage={setMessage}
            onAdded={() => reloadAfterChange(studentList)}
            refreshSilently={studentList.refreshSilently}
          />
        )}
      </TabBar>
      <div className="flex justify-end">
        <Button look="secondary" disabled={isLocked} onClick={onClose}>
          Đóng
        </Button>
      </div>
    </div>
  )
}
