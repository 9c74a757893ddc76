import type { Data } from '@/api/responses'
import { del, path, post } from '@/api/request'
import type { AdminUser } from '@/admin/records/user/types'
import { ADMIN_USERS_API } from '@/admin/records/user/service'

export const createAdminUser = (form: FormData) =>
  post<Data<AdminUser>>(ADMIN_USERS_API, 'Error creating user:', form)

export const updateAdminUser = (id: number, form: FormData) =>
  post<Data<AdminUser>>(path`${ADMIN_USERS_API}/${id}`, 'Error updating user:', form)

export const toggleAdminUserActive = (id: number) =>
  post(path`${ADMIN_USERS_API}/${id}/toggle-active`, 'Error toggling user active status:')

export const changeAdminUserPassword = (id: number, new_password: string) =>
  post(path`${ADMIN_USERS_API}/${id}/change-password`, 'Error changing user password:', {
    current_password: '',
    new_password,
  })

export const deleteAdminUser = (id: number) =>
  del(path`${ADMIN_USERS_API}/${id}`, 'Error deleting user:')
