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
import { useOnRetryRequest } from '@/ui/retry'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { useRetryOnline } from '@/ui/useLoaded'
import { currentUser } from './user'
import { createLoadStarter, useUserState, createSetStateForCurrentUser } from './userState'

interface ChecklistState {
  checklists: Checklist[]
  todayItems: ChecklistItem[]
  /** False until today's items have loaded: the learner may have plans although there are no items yet. */
  isTodayLoaded: boolean
  /** Why `fetchTodayItems` failed. Undefined after the next successful load. */
  todayFailure?: unknown
  /** Why the latest load of today's items failed, also if it ran in the background. */
  staleReason?: unknown
  overview?: Record<string, unknown>
  loading: boolean
  error?: string
}

function createChecklists() {
  const store = createStore<ChecklistState>()(() => ({
    checklists: [],
    todayItems: [],
    isTodayLoaded: false,
    loading: false,
  }))
  type UpdateState = ReturnType<typeof createSetStateForCurrentUser<ChecklistState>>

  const startListLoad = createLoadStarter(store)
  const startTodayLoad = createLoadStarter(store)
  const startOverviewLoad = createLoadStarter(store)

  let changeCount = 0

  /**
   * Loads today's items. If an item changes during the request, the response may be stale, so the
   * function loads them again.
   */
  async function loadToday(
    updateState = startTodayLoad(),
    oldError = store.getState().error,
  ): Promise<ChecklistItem[]> {
    const previousChangeCount = changeCount
    // After a change, a cached response would be stale, too.
    const requireFresh = changeCount > 0 || store.getState().todayItems.length > 0
    const { data } = await requestTodayChecklistItems({ requireFresh })
    if (changeCount !== previousChangeCount) return loadToday(updateState, oldError)
    updateState(({ error }) => ({
      todayItems: data,
      isTodayLoaded: true,
      todayFailure: undefined,
      staleReason: undefined,
      // Keep an error that appeared during this load, because the user hasn't read it yet.
      error: error === oldError ? undefined : error,
    }))
    return data
  }

  /**
   * Waits for a request that changes today's items. After a lost response, `findResult` looks for
   * the change in the reloaded items.
   */
  async function waitForChange<Result>(
    request: Promise<Result>,
    findResult: (items: ChecklistItem[]) => Result | false | undefined,
  ) {
    try {
      return await request.finally(() => (changeCount += 1))
    } catch (failure) {
      return recoverLostResponse(async () => findResult(await loadToday()))(failure)
    }
  }

  function handleFailure(failure: unknown, fallback: string, updateState: UpdateState) {
    console.error('Checklist Error:', failure)
    const error = failureText(failure) || fallback
    updateState({ error })
    return error
  }

  /** Sends a change to the server. After a failure, stores the error text and throws it. */
  async function runChange<T>(
    fallback: string,
    run: (updateState: UpdateState) => Promise<T>,
  ): Promise<T> {
    const updateState = createSetStateForCurrentUser(store)
    try {
      return await run(updateState)
    } catch (failure) {
      throw new Error(handleFailure(failure, fallback, updateState), { cause: failure })
    }
  }

  const runChangeWithLoading = <T,>(
    fallback: string,
    run: (updateState: UpdateState) => Promise<T>,
  ) =>
    runChange(fallback, async (updateState) => {
      updateState({ loading: true })
      try {
        return await run(updateState)
      } finally {
        updateState({ loading: false })
      }
    })

  const createAndReload = (request: () => Promise<Data<Checklist | Checklist[]>>) =>
    runChangeWithLoading('Không thể tạo checklist', async (updateState) => {
      const { todayItems, todayFailure } = store.getState()
      const knownTypes = todayItems.map(({ checklist }) => checklist?.type)
      const isNew = ({ checklist }: ChecklistItem) => !knownTypes.includes(checklist?.type)
      const { data } = await waitForChange(
        request(),
        (items) => !todayFailure && items.some(isNew) && { data: [] },
      )
      updateState(({ checklists }) => ({ checklists: [data, checklists].flat(), error: undefined }))
      await operations.fetchTodayItems()
      return data
    })

  /** The running load whose failure the learner must see. */
  let visibleLoad: Promise<ChecklistItem[]> | undefined

  async function loadTodayVisibly() {
    const updateState = startTodayLoad()
    try {
      return await loadToday(updateState)
    } catch (failure) {
      updateState({ todayFailure: failure, staleReason: failure })
      handleFailure(failure, 'Không thể tải checklist hôm nay', updateState)
      return []
    }
  }

  const operations = {
    async fetchChecklists(params?: Query): Promise<Checklist[] | undefined> {
      if (!currentUser()) return undefined
      const updateState = startListLoad()
      updateState({ loading: true })
      try {
        const { data } = await requestChecklists(params)
        updateState({ checklists: data ?? [], error: undefined })
        return data
      } catch (failure) {
        handleFailure(failure, 'Không thể tải danh sách checklist', updateState)
        return []
      } finally {
        updateState({ loading: false })
      }
    },

    async fetchTodayItems(): Promise<ChecklistItem[] | undefined> {
      if (!currentUser()) return undefined
      const load = loadTodayVisibly().finally(() => {
        if (visibleLoad === load) visibleLoad = undefined
      })
      visibleLoad = load
      return load
    },

    /** Fetches today's items without showing an error, for automatic reloads. */
    async refreshTodayItemsSilently() {
      while (visibleLoad) await visibleLoad // otherwise its result would be ignored
      if (!currentUser()) return
      const updateState = startTodayLoad()
      await loadToday(updateState).catch((failure: unknown) =>
        updateState({ staleReason: failure }),
      )
    },

    async fetchOverview() {
      if (!currentUser()) return undefined
      const updateState = startOverviewLoad()
      try {
        const { data } = await requestChecklistOverview()
        updateState({ overview: data })
        return data
      } catch (failure) {
        handleFailure(failure, 'Không thể tải thống kê tổng quan', updateState)
        return undefined
      }
    },

    createChecklist: (data: Partial<Checklist>) =>
      createAndReload(() => requestCreateChecklist(data)),
    createMultipleChecklist: (plan: ChecklistPlan) =>
      createAndReload(() => requestCreateChecklistPlan(plan)),

    updateChecklist: (id: number, changes: Partial<Checklist>) =>
      runChangeWithLoading('Không thể cập nhật checklist', async (updateState) => {
        const { data } = await requestUpdateChecklist(id, changes)
        updateState(({ checklists }) => ({
          checklists: checklists.map((checklist) => (checklist.id === id ? data : checklist)),
          error: undefined,
        }))
        return data
      }),

    deleteChecklist: (id: number) =>
      runChangeWithLoading('Không thể xóa checklist', async (updateState) => {
        await requestDeleteChecklist(id)
        updateState(({ checklists }) => ({
          checklists: checklists.filter((checklist) => checklist.id !== id),
          error: undefined,
        }))
        await operations.fetchTodayItems()
        return true
      }),

    /**
     * The server can only invert a tick, and the displayed tick may be stale: the item may have
     * been ticked on another device, or be from yesterday. So fetch the item first, and invert the
     * tick only if it is still as displayed.
     */
    toggleChecklistItem: (id: number) =>
      runChange('Không thể cập nhật trạng thái', async (updateState) => {
        const findItem = (items: ChecklistItem[]) => items.find((item) => item.id === id)
        const displayedItem = findItem(store.getState().todayItems)
        const serverItem = findItem(await loadToday())
        if (displayedItem && serverItem?.is_checked !== displayedItem.is_checked) return serverItem
        const { data } = await waitForChange(requestToggleChecklistItem(id), (items) => {
          const item = findItem(items)
          return item && item.is_checked !== serverItem?.is_checked && { data: item }
        })
        updateState(({ todayItems }) => ({
          todayItems: todayItems.map((item) => (item.id === id ? { ...item, ...data } : item)),
        }))
        return data
      }),

    createDefaultChecklists: () =>
      runChangeWithLoading('Không thể tạo checklist mặc định', async () => {
        const response = await requestCreateDefaultChecklists()
        await operations.fetchChecklists()
        await operations.fetchTodayItems()
        return response
      }),

    async refreshAll() {
      if (!currentUser()) return
      const updateState = createSetStateForCurrentUser(store)
      updateState({ loading: true })
      await operations.fetchTodayItems()
      updateState({ loading: false })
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

/** Holds the learner's checklists. Today's items load at the sign-in, the rest when a page requests it. */
export function ChecklistProvider({ children }: { children: ReactNode }) {
  const { user } = useAuth()
  const { store, operations, contextValue } = useUserState('checklists', createChecklists)

  const loadedUserId = useRef<number>(undefined)
  useEffect(() => {
    const isSameUser = user?.id === loadedUserId.current
    // `setUser(null)` alone doesn't run the clean-ups of `onUserChange`, so reset the state here.
    if (!user) store.setState(store.getInitialState(), true)
    else if (isSameUser) void operations.refreshTodayItemsSilently()
    else void operations.refreshAll()
    loadedUserId.current = user?.id
  }, [user, store, operations])

  useOnAppReturn(operations.refreshTodayItemsSilently)
  useRetryOnline(contextValue.staleReason, operations.refreshTodayItemsSilently)
  useOnRetryRequest(() => {
    // Not silently, because the learner may be opening the checklist's page.
    if (contextValue.staleReason) void operations.fetchTodayItems()
  })

  return <Context value={contextValue}>{children}</Context>
}

export function useChecklist(): ChecklistContext {
  const context = use(Context)
  if (!context) throw new Error('useChecklist must be used within a ChecklistProvider')
  return context
}
