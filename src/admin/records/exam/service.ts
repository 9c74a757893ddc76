import type { Data } from '@/api/answers'
import { get, path, post } from '@/api/request'
import type { AdminExam, AdminExamAttempt } from './types'

export const ADMIN_EXAMS_API = path`/admin/exams`

type Id = number | string

/** With the attempts of all learners. */
export const fetchAdminExam = (examId: Id) =>
  get<Data<{ exam: AdminExam; attempts?: AdminExamAttempt[] | null }>>(
    path`${ADMIN_EXAMS_API}/${examId}`,
    'Error fetching exam details:',
  )

export const createAdminExam = (exam: object) =>
  post<Data<AdminExam>>(ADMIN_EXAMS_API, 'Error creating exam:', exam)

export const updateAdminExam = (examId: Id, exam: object) =>
  post<Data<AdminExam>>(path`${ADMIN_EXAMS_API}/${examId}`, 'Error updating exam:', exam)
