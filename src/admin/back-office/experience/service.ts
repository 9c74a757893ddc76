import { type Query, getList, path, post, put } from '@/api/request'
import type { AdminUserExperience } from './types'

const ofUser = (id: number) => path`/admin/experience/users/${id}`

export async function fetchAdminExperience(query: Query) {
  const answer = await getList<Omit<AdminUserExperience, 'id'>>(
    path`/admin/experience`,
    'Error fetching experience data:',
    query,
  )
  return { ...answer, data: answer.data.map((row) => ({ ...row, id: row.user_id })) }
}

const failed = 'Error performing experience action:'

interface XpChange {
  xp_amount: number
  description: string
}

export const addAdminUserXp = (id: number, change: XpChange) =>
  post(path`${ofUser(id)}/add-xp`, failed, change)

export const removeAdminUserXp = (id: number, change: XpChange) =>
  post(path`${ofUser(id)}/remove-xp`, failed, change)

export const updateAdminUserExperience = (
  id: number,
  change: { total_xp: number; current_level: number; coins: number; reason: string },
) => put(ofUser(id), failed, change)

export const resetAdminUserExperience = (id: number) => post(path`${ofUser(id)}/reset`, failed)
