/*
 * Wraps the admin requests that read, create and update exams. The create and update functions
 * both use POST and differ in the path, which ends with the id for an update.
 */
import type { Data } from '@/api/responses'
import { expectRecord, getRecord, path, post } from '@/api/request'
import type { AdminExam, AdminExamAttempt } from './types'

export const ADMIN_EXAMS_API = path`/admin/exams`

type Id = number | string

/** Fetches an exam with the attempts of all learners. */
export async function fetchAdminExam(examId: Id) {
  const response = await getRecord<{ exam: AdminExam; attempts?: AdminExamAttempt[] | null }>(
    path`${ADMIN_EXAMS_API}/${examId}`,
    'Error fetching exam details:',
  )
  // This has to run before the return, because the form reads `data.exam` without a check of its
  // own.
  expectRecord(response.data.exam)
  return response
}

export const createAdminExam = (exam: object) =>
  post<Data<AdminExam>>(ADMIN_EXAMS_API, 'Error creating exam:', exam)

export const updateAdminExam = (examId: Id, exam: object) =>
  post<Data<AdminExam>>(path`${ADMIN_EXAMS_API}/${examId}`, 'Error updating exam:', exam)
