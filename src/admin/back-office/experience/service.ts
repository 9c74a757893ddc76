import { type Query, getList, path, post, put } from '@/api/request'
import type { AdminUserExperience } from './types'

const userPath = (id: number) => path`/admin/experience/users/${id}`

export async function fetchAdminExperience(query: Query) {
  const response = await getList<Omit<AdminUserExperience, 'id'>>(
    path`/admin/experience`,
    'Error fetching experience data:',
    query,
  )
  return { ...response, data: response.data.map((row) => ({ ...row, id: row.user_id })) }
}

const failed = 'Error performing experience action:'

interface XpChange {
  xp_amount: number
  description: string
}

export const addAdminUserXp = (id: number, change: XpChange) =>
  post(path`${userPath(id)}/add-xp`, failed, change)

export const removeAdminUserXp = (id: number, change: XpChange) =>
  post(path`${userPath(id)}/remove-xp`, failed, change)

export const updateAdminUserExperience = (
  id: number,
  change: { total_xp: number; current_level: number; coins: number; reason: string },
) => put(userPath(id), failed, change)

export const resetAdminUserExperience = (id: number) => post(path`${userPath(id)}/reset`, failed)
