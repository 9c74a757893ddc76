import { postOnce } from '@/admin/kit/postOnce'
import { ADMIN_TASKS_API } from '@/admin/records/task/service'
import type { Task } from '@/admin/records/task/types'
import { toFormData } from '@/api/forms'
import { del, getList, path, post } from '@/api/request'
import type { TaskProgress } from './types'

interface TaskQuery {
  lessonId?: number
  search?: string
  page?: number
  limit?: number
}

export const fetchAdminTasks = ({ lessonId, search = '', page = 1, limit = 10 }: TaskQuery = {}) =>
  getList<Task>(ADMIN_TASKS_API, 'Error fetching tasks:', {
    search,
    page,
    limit,
    sortBy: 'created_at',
    sortOrder: 'desc',
    lesson_id: lessonId,
  })

export const deleteAdminTask = (id: number) =>
  del(path`${ADMIN_TASKS_API}/${id}`, 'Error deleting task:')

const getStepsPath = (taskId: string) => path`${ADMIN_TASKS_API}/${taskId}/progresses`

/** Loads all steps that match the search, without pages. */
export const fetchAdminTaskProgresses = (taskId: string, search: string) =>
  getList<TaskProgress>(getStepsPath(taskId), 'Error fetching tasks:', {
    search,
    page: 1,
    limit: 0,
    sortBy: 'created_at',
    sortOrder: 'desc',
    task_id: taskId,
  })

export const createAdminTaskProgress = (taskId: string, form: FormData) =>
  post(getStepsPath(taskId), 'Error creating task:', form)

export const updateAdminTaskProgress = (taskId: string, id: number, form: FormData) =>
  post(path`${getStepsPath(taskId)}/${id}`, 'Error updating task:', form)

export const duplicateAdminTaskProgress = (taskId: string, id: number) =>
  post(path`${getStepsPath(taskId)}/${id}/duplicate`, 'Error duplicating task:')

export interface StepPlace {
  id: number
  /** Position in the task, starting at 1. */
  order: number
}

export const reorderAdminTaskProgresses = (taskId: string, tasks_progress: StepPlace[]) =>
  post(path`${getStepsPath(taskId)}/tool/reorder`, 'Error reordering tasks:', { tasks_progress })

export const importAdminTaskProgresses = (taskId: string, file: File | null) =>
  postOnce(
    path`${getStepsPath(taskId)}/import/json`,
    'Error import task:',
    toFormData([
      ['task_id', taskId],
      ['file', file],
    ]),
  )

export const deleteAdminTaskProgress = (taskId: string, id: number) =>
  del(path`${getStepsPath(taskId)}/${id}`, 'Error deleting task:')

export const bulkDeleteAdminTaskProgresses = (taskId: string, tasks_progress_ids: number[]) =>
  post(path`${getStepsPath(taskId)}/tool/bulk-delete`, 'Error bulk deleting tasks:', {
    tasks_progress_ids,
  })
