import { ADMIN_EXAMS_API } from '@/admin/records/exam/service'
import type { Data } from '@/api/responses'
import { del, getList, path, post, getRecord } from '@/api/request'
import type { ExamQuestionOption } from '@/records/exam'
import type { AdminExamQuestion } from './types'

type Id = number | string

export const fetchAdminExamQuestions = (examId: Id, options?: { timeout: number }) =>
  getList<AdminExamQuestion>(
    path`${ADMIN_EXAMS_API}/${examId}/questions`,
    'Error fetching questions for exam:',
    undefined,
    options,
  )

export const fetchExamQuestion = (examId: Id, questionId: Id) =>
  getRecord<AdminExamQuestion>(
    path`/exams/${examId}/questions/${questionId}`,
    'Error fetching question details:',
    undefined,
    // A cached response may be older than the last change.
    { requireFresh: true },
  )

export const createAdminExamQuestion = (examId: Id, body: FormData) =>
  post<Data<AdminExamQuestion>>(
    path`${ADMIN_EXAMS_API}/${examId}/questions`,
    'Error creating question:',
    body,
  )

export const updateAdminExamQuestion = (examId: Id, questionId: Id, body: FormData) =>
  post<Data<AdminExamQuestion>>(
    path`${ADMIN_EXAMS_API}/${examId}/questions/${questionId}`,
    'Error updating question:',
    body,
  )

export const deleteAdminExamQuestion = (examId: Id, questionId: Id) =>
  del(path`${ADMIN_EXAMS_API}/${examId}/questions/${questionId}`, 'Error deleting question:')

export const createAdminExamQuestionOption = (questionId: Id, body: FormData) =>
  post<Data<ExamQuestionOption>>(
    path`${ADMIN_EXAMS_API}/questions/${questionId}/options`,
    'Error adding option:',
    body,
  )

export const updateAdminExamQuestionOption = (questionId: Id, optionId: Id, body: FormData) =>
  post<Data<ExamQuestionOption>>(
    path`${ADMIN_EXAMS_API}/questions/${questionId}/options/${optionId}`,
    'Error updating option:',
    body,
  )

export const deleteAdminExamQuestionOption = (questionId: Id, optionId: Id) =>
  del(
    path`${ADMIN_EXAMS_API}/questions/${questionId}/options/${optionId}`,
    'Error deleting option:',
  )
