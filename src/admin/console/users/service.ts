import { del, getList, path, post } from '@/api/request'
import type { AdminUser } from './types'

export const ADMIN_USERS_API = path`/admin/users`

interface UserQuery {
  search?: string
  page?: number
  limit?: number
  sortBy?: string
  sortOrder?: 'asc' | 'desc'
}

export const fetchAdminUsers = ({
  search = '',
  page = 1,
  limit = 10,
  sortBy = 'createdAt',
  sortOrder = 'desc',
}: UserQuery = {}) =>
  getList<AdminUser>(ADMIN_USERS_API, 'Error fetching users:', {
    search,
    page,
    limit,
    sortBy,
    sortOrder,
  })

export const createAdminUser = (form: FormData) =>
  post(ADMIN_USERS_API, 'Error creating user:', form)

export const updateAdminUser = (id: number, form: FormData) =>
  post(path`${ADMIN_USERS_API}/${id}`, 'Error updating user:', form)

export const toggleAdminUserActive = (id: number) =>
  post(path`${ADMIN_USERS_API}/${id}/toggle-active`, 'Error toggling user active status:')

export const changeAdminUserPassword = (id: number, new_password: string) =>
  post(path`${ADMIN_USERS_API}/${id}/change-password`, 'Error changing user password:', {
    current_password: '',
    new_password,
  })

export const deleteAdminUser = (id: number) =>
  del(path`${ADMIN_USERS_API}/${id}`, 'Error deleting user:')
