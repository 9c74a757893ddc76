import type { Data } from '@/api/responses'
import {
  type Query,
  blockingRequest,
  del,
  get,
  getList,
  path,
  post,
  put,
  ignoreNotFound,
} from '@/api/request'

/** A learner's plan for one type of activity. */
export interface Checklist {
  id: number
  title: string
  type: string
}

/** One day's entry of a checklist. */
export interface ChecklistItem {
  id: number
  date?: string | null
  is_checked: boolean
  checked_at?: string | null
  checklist?: Pick<Checklist, 'title' | 'type'> | null
}

export interface ChecklistPlan {
  types: string[]
  days: number
}

export const requestChecklists = (params?: Query) =>
  getList<Checklist>(path`/checklists`, null, params)
export const requestCreateChecklist = (data: Partial<Checklist>) =>
  post<Data<Checklist>>(path`/checklists`, null, data)
/** The response contains the new checklist, or a list with one checklist for each type. */
export const requestCreateChecklistPlan = (data: ChecklistPlan) =>
  post<Data<Checklist | Checklist[]>>(path`/checklists/bulk/multiple`, null, data, blockingRequest)
export const requestUpdateChecklist = (id: number, data: Partial<Checklist>) =>
  put<Data<Checklist>>(path`/checklists/${id}`, null, data)
export const requestDeleteChecklist = (id: number) =>
  del(path`/checklists/${id}`, null).catch(ignoreNotFound(undefined))
export const requestTodayChecklistItems = (options: { requireFresh: boolean }) =>
  getList<ChecklistItem>(path`/checklist-items/today`, null, undefined, {
    ...options,
    ...blockingRequest,
  })
export const requestToggleChecklistItem = (id: number) =>
  post<Data<ChecklistItem>>(path`/checklist-items/${id}/toggle`, null)
export const requestChecklistOverview = () =>
  get<Data<Record<string, unknown>>>(path`/checklist-dashboard/overview`, null)
export const requestCreateDefaultChecklists = () =>
  post<Data<unknown>>(path`/checklist-dashboard/create-default`, null)

const accentedTypes = new Set([
  'vocabulary',
  'sentence',
  'listening',
  'task',
  'conversation',
  'exam',
  'review',
  'story',
])

/** Returns the colours of a checklist type's badge. Types that the client doesn't know are grey. */
export const getChecklistCategoryClasses = (type?: string) =>
  accentedTypes.has(type ?? '') ? 'bg-orange-50 text-orange-800' : 'bg-slate-100 text-slate-700'
