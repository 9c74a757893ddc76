import { type ReactNode, createContext, use, useEffect } from 'react'
import { createStore } from 'zustand'
import type { Data } from '@/api/answers'
import { type Query, failureText } from '@/api/request'
import { useAuth } from './AuthProvider'
import {
  type Checklist,
  type ChecklistItem,
  type ChecklistPlan,
  requestChecklistOverview,
  requestChecklists,
  requestCreateChecklist,
  requestCreateChecklistPlan,
  requestCreateDefaultChecklists,
  requestDeleteChecklist,
  requestTodayChecklistItems,
  requestToggleChecklistItem,
  requestUpdateChecklist,
} from './checklists'
import { useComeback } from '@/ui/newDay'
import { useRetryOnline } from '@/ui/newest'
import { currentUser } from './user'
import { newestLoad, useUserState, whileSameUser } from './userState'

interface ChecklistState {
  checklists: Checklist[]
  todayItems: ChecklistItem[]
  /** Why the newest load of them failed. */
  todayFailure?: unknown
  overview?: Record<string, unknown>
  loading: boolean
  error?: string
}

function createChecklists() {
  const store = createStore<ChecklistState>()(() => ({
    checklists: [],
    todayItems: [],
    loading: false,
  }))
  type Keep = ReturnType<typeof whileSameUser<ChecklistState>>

  const beginList = newestLoad(store)
  const beginToday = newestLoad(store)
  const beginOverview = newestLoad(store)

  let ticks = 0

  /** Today's items as the server has them now. An answer that was on its way during a tick may lack it. */
  async function loadToday(keep = beginToday()): Promise<ChecklistItem[]> {
    const ticksBefore = ticks
    // What the service worker kept may lack a tick that is on show.
    const mustBeNew = store.getState().todayItems.length > 0
    const { data } = await requestTodayChecklistItems({ mustBeNew })
    if (ticks !== ticksBefore) return loadToday(keep)
    keep({ todayItems: data, todayFailure: undefined, error: undefined })
    return data
  }

  function report(failure: unknown, fallback: string, keep: Keep) {
    console.error('Checklist Error:', failure)
    const error = failureText(failure) || fallback
    keep({ error })
    return error
  }

  /** A change at the server. Its caller gets the text of a failure, which stands in the state as well. */
  async function write<T>(fallback: string, run: (keep: Keep) => Promise<T>): Promise<T> {
    const keep = whileSameUser(store)
    try {
      return await run(keep)
    } catch (failure) {
      throw new Error(report(failure, fallback, keep), { cause: failure })
    }
  }

  const writeBusily = <T,>(fallback: string, run: (keep: Keep) => Promise<T>) =>
    write(fallback, async (keep) => {
      keep({ loading: true })
      try {
        return await run(keep)
      } finally {
        keep({ loading: false })
      }
    })

  const create = <T extends Checklist | Checklist[]>(request: () => Promise<Data<T>>) =>
    writeBusily('Không thể tạo checklist', async (keep) => {
      const { data } = await request()
      keep(({ checklists }) => ({ checklists: [data, checklists].flat(), error: undefined }))
      await operations.fetchTodayItems()
      return data
    })

  const operations = {
    async fetchChecklists(params?: Query): Promise<Checklist[] | undefined> {
      if (!currentUser()) return undefined
      const keep = beginList()
      keep({ loading: true })
      try {
        const { data } = await requestChecklists(params)
        keep({ checklists: data ?? [], error: undefined })
        return data
      } catch (failure) {
        report(failure, 'Không thể tải danh sách checklist', keep)
        return []
      } finally {
        keep({ loading: false })
      }
    },

    async fetchTodayItems(): Promise<ChecklistItem[] | undefined> {
      if (!currentUser()) return undefined
      const keep = beginToday()
      try {
        return await loadToday(keep)
      } catch (failure) {
        keep({ todayFailure: failure })
        report(failure, 'Không thể tải checklist hôm nay', keep)
        return []
      }
    },

    async fetchOverview() {
      if (!currentUser()) return undefined
      const keep = beginOverview()
      try {
        const { data } = await requestChecklistOverview()
        keep({ overview: data })
        return data
      } catch (failure) {
        report(failure, 'Không thể tải thống kê tổng quan', keep)
        return undefined
      }
    },

    createChecklist: (data: Partial<Checklist>) => create(() => requestCreateChecklist(data)),
    createMultipleChecklist: (plan: ChecklistPlan) =>
      create(() => requestCreateChecklistPlan(plan)),

    updateChecklist: (id: number, changes: Partial<Checklist>) =>
      writeBusily('Không thể cập nhật checklist', async (keep) => {
        const { data } = await requestUpdateChecklist(id, changes)
        keep(({ checklists }) => ({
          checklists: checklists.map((checklist) => (checklist.id === id ? data : checklist)),
          error: undefined,
        }))
        return data
      }),

    deleteChecklist: (id: number) =>
      writeBusily('Không thể xóa checklist', async (keep) => {
        await requestDeleteChecklist(id)
        keep(({ checklists }) => ({
          checklists: checklists.filter((checklist) => checklist.id !== id),
          error: undefined,
        }))
        await operations.fetchTodayItems()
        return true
      }),

    /**
     * The server only turns a tick round, and what is shown may be old: ticked on another device, or of
     * yesterday. So it is asked first, and only what it has as it was shown is turned.
     */
    toggleChecklistItem: (id: number) =>
      write('Không thể cập nhật trạng thái', async (keep) => {
        const itemIn = (items: ChecklistItem[]) => items.find((item) => item.id === id)
        const shown = itemIn(store.getState().todayItems)
        const newest = itemIn(await loadToday())
        if (shown && newest?.is_checked !== shown.is_checked) return newest
        const { data } = await requestToggleChecklistItem(id)
        ticks += 1
        keep(({ todayItems }) => ({
          todayItems: todayItems.map((item) => (item.id === id ? { ...item, ...data } : item)),
        }))
        return data
      }),

    createDefaultChecklists: () =>
      writeBusily('Không thể tạo checklist mặc định', async () => {
        const answer = await requestCreateDefaultChecklists()
        await operations.fetchChecklists()
        await operations.fetchTodayItems()
        return answer
      }),

    async refreshAll() {
      if (!currentUser()) return
      const keep = whileSameUser(store)
      keep({ loading: true })
      await operations.fetchTodayItems()
      keep({ loading: false })
    },

    getTodayPendingCount: () =>
      store.getState().todayItems.filter((item) => !item.is_checked).length,
    getTodayCompletedCount: () =>
      store.getState().todayItems.filter((item) => item.is_checked).length,
    hasChecklists: () => store.getState().todayItems.length > 0,
    setError: (error?: string) => store.setState({ error }),
  }
  return { store, operations }
}

export type ChecklistContext = ChecklistState & ReturnType<typeof createChecklists>['operations']

const Context = createContext<ChecklistContext | undefined>(undefined)

/** Holds the learner's plan: today's items from the sign-in on, the rest when a page asks for it. */
export function ChecklistProvider({ children }: { children: ReactNode }) {
  const { user } = useAuth()
  const { store, operations, shared } = useUserState('checklists', createChecklists)

  useEffect(() => {
    if (user) void operations.refreshAll()
    else store.setState(store.getInitialState(), true)
  }, [user, store, operations])

  useComeback(operations.fetchTodayItems)
  useRetryOnline(shared.todayFailure, operations.fetchTodayItems)

  return <Context value={shared}>{children}</Context>
}

export function useChecklist(): ChecklistContext {
  const context = use(Context)
  if (!context) throw new Error('useChecklist must be used within a ChecklistProvider')
  return context
}
