import { getList, path } from '@/api/request'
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
