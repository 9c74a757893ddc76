import { del, getList, path } from '@/api/request'
import { ADMIN_EXAMS_API } from '@/admin/records/exam/service'
import type { AdminExam } from '@/admin/records/exam/types'

interface ExamListOptions {
  search?: string
  lessonId?: number | string | null
  page?: number
  limit?: number
  sortBy?: string
  sortOrder?: string
}

export const fetchAdminExams = ({
  search = '',
  lessonId,
  page = 1,
  limit = 10,
  sortBy = 'created_at',
  sortOrder = 'desc',
}: ExamListOptions = {}) =>
  getList<AdminExam>(ADMIN_EXAMS_API, 'Error fetching exams:', {
    search,
    page,
    limit,
    sortBy,
    sortOrder,
    lesson_id: lessonId === '' ? undefined : lessonId,
  })

export const deleteAdminExam = (examId: number) =>
  del(path`${ADMIN_EXAMS_API}/${examId}`, 'Error deleting exam:')
