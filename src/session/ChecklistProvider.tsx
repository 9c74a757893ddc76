import { type ReactNode, createContext, use, useEffect, useRef } from 'react'
import { createStore } from 'zustand'
import type { Data } from '@/api/responses'
import { type Query, failureText, recoverLostResponse } from '@/api/request'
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
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { useRetryOnline } from '@/ui/useLoaded'
import { currentUser } from './user'
import { newestLoad, useUserState, whileSameUser } from './userState'

interface ChecklistState {
  checklists: Checklist[]
  todayItems: ChecklistItem[]
  /** Why they aren't there. */
  todayFailure?: unknown
  /** Why the newest load of them failed. */
  staleReason?: unknown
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

  let changes = 0

  /** Today's items as the server has them now. An answer that was on its way during a change may lack it. */
  async function loadToday(
    keep = beginToday(),
    oldError = store.getState().error,
  ): Promise<ChecklistItem[]> {
    const changesBefore = changes
    // So may what the service worker kept.
    const requireFresh = changes > 0 || store.getState().todayItems.length > 0
    const { data } = await requestTodayChecklistItems({ requireFresh })
    if (changes !== changesBefore) return loadToday(keep, oldError)
    keep(({ error }) => ({
      todayItems: data,
      todayFailure: undefined,
      staleReason: undefined,
      // One that has come meanwhile is about a change, and nobody has read it yet.
      error: error === oldError ? undefined : error,
    }))
    return data
  }

  /** For requests that change today's items. Where the answer gets lost, the items tell whether they did. */
  async function change<Answer>(
    request: Promise<Answer>,
    look: (items: ChecklistItem[]) => Answer | false | undefined,
  ) {
    try {
      return await request.finally(() => (changes += 1))
    } catch (failure) {
      return recoverLostResponse(async () => look(await loadToday()))(failure)
    }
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

  const create = (request: () => Promise<Data<Checklist | Checklist[]>>) =>
    writeBusily('Không thể tạo checklist', async (keep) => {
      const { todayItems, todayFailure } = store.getState()
      const known = todayItems.map(({ checklist }) => checklist?.type)
      const isNew = ({ checklist }: ChecklistItem) => !known.includes(checklist?.type)
      const { data } = await change(
        request(),
        (items) => !todayFailure && items.some(isNew) && { data: [] },
      )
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
        keep({ todayFailure: failure, staleReason: failure })
        report(failure, 'Không thể tải checklist hôm nay', keep)
        return []
      }
    },

    /** The same where nobody waits for it: a failure says nothing. */
    async renewTodayItems() {
      if (!currentUser()) return
      const keep = beginToday()
      await loadToday(keep).catch((failure: unknown) => keep({ staleReason: failure }))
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
        const { data } = await change(requestToggleChecklistItem(id), (items) => {
          const item = itemIn(items)
          return item && item.is_checked !== newest?.is_checked && { data: item }
        })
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

  const shownFor = useRef<number>(undefined)
  useEffect(() => {
    if (!user) store.setState(store.getInitialState(), true)
    else if (user.id === shownFor.current) void operations.renewTodayItems()
    else void operations.refreshAll()
    shownFor.current = user?.id
  }, [user, store, operations])

  useOnAppReturn(operations.renewTodayItems)
  useRetryOnline(shared.staleReason, operations.renewTodayItems)

  return <Context value={shared}>{children}</Context>
}

export function useChecklist(): ChecklistContext {
  const context = use(Context)
  if (!context) throw new Error('useChecklist must be used within a ChecklistProvider')
  return context
}
