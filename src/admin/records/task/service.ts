import type { Data } from '@/api/responses'
import { path, post, getRecord } from '@/api/request'
import type { Task } from './types'

export const ADMIN_TASKS_API = path`/admin/tasks`

export const fetchAdminTask = (id: number) =>
  getRecord<Task>(path`${ADMIN_TASKS_API}/${id}`, 'Error fetching task:')

export const createAdminTask = (form: FormData) =>
  post<Data<Task>>(ADMIN_TASKS_API, 'Error creating task:', form)

export const updateAdminTask = (id: number, form: FormData) =>
  post<Data<Task>>(path`${ADMIN_TASKS_API}/${id}`, 'Error updating task:', form)
