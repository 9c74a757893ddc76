/*
 * Wraps the achievement requests, each with the message for its failure. Creating and updating
 * take the same full set of fields and differ in method and address.
 */
import type { Data } from '@/api/responses'
import { type Query, del, getList, path, post, put } from '@/api/request'
import type { Achievement, AchievementFields } from './types'

export const fetchAchievements = (query: Query) =>
  getList<Achievement>(path`/admin/achievements`, 'Error fetching achievements:', query)

export const createAchievement = (fields: AchievementFields) =>
  post<Data<Achievement>>(path`/admin/achievements`, 'Error saving achievement:', fields)

export const updateAchievement = (id: number, fields: AchievementFields) =>
  put<Data<Achievement>>(path`/admin/achievements/${id}`, 'Error saving achievement:', fields)

export const deleteAchievement = (id: number) =>
  del(path`/admin/achievements/${id}`, 'Error deleting achievement:')

/**
 * Sends the id alone, without the wanted state, so callers can't choose between on and off here.
 */
export const toggleAchievementActive = (id: number) =>
  post(path`/admin/achievements/${id}/toggle-active`, 'Error toggling achievement active:')
