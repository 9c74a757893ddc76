import { type Query, del, getList, path, post } from '@/api/request'
import type { Checkin, TopStreakEntry } from './types'

const failed = 'Error fetching checkins:'

export const fetchAdminCheckins = (query: Query) =>
  getList<Checkin>(path`/admin/checkins`, failed, query)

export const fetchAdminTodayCheckins = () =>
  getList<Checkin>(path`/admin/checkins/today`, failed, { per_page: 50 })

export const fetchAdminTopStreaks = () =>
  getList<TopStreakEntry>(path`/admin/checkins/top-streaks`, failed, { limit: 20 })

export const createAdminCheckin = (checkin: {
  user_id: number
  checkin_date: string
  xp_earned: number
}) => post(path`/admin/checkins`, 'Error creating checkin:', checkin)

export const deleteAdminCheckin = (id: number) =>
  del(path`/admin/checkins/${id}`, 'Error deleting checkin:')

export const resetAdminCheckinStreak = (userId: number) =>
  post(path`/admin/checkins/users/${userId}/reset-streak`, 'Error resetting streak:')
