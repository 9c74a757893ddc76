import { type ReactNode, createContext, use } from 'react'
import { createStore } from 'zustand'
import { loadWithCacheInfo } from '@/api/cachedResponses'
import { serverMessage } from '@/api/request'
import { useRetryOnline } from '@/ui/useLoaded'
import { type SocialStats, fetchSocialStats } from './social'
import { currentUser } from './user'
import { createLoadStarter, useUserState } from './userState'

interface SocialState {
  socialStats?: SocialStats
  loading: boolean
  error?: string
  /** Why the counters are missing or stale. */
  staleReason?: unknown
}

function createSocial() {
  const store = createStore<SocialState>()(() => ({ loading: false }))
  const startLoad = createLoadStarter(store)

  async function refreshStats() {
    if (!currentUser()) return
    const updateState = startLoad()
    const areStatsShown = store.getState().socialStats !== undefined
    updateState({ loading: true, error: undefined, staleReason: undefined })
    try {
      // If counters are already shown, require a fresh response: a cached one would be older.
      const { data: response, isCached } = await loadWithCacheInfo(() =>
        fetchSocialStats({ requireFresh: areStatsShown }),
      )
      if (response.success) updateState({ socialStats: response.data })
      if (isCached) updateState({ staleReason: { wasCachedResponse: true } }) // retried when online
    } catch (failure) {
      updateState({
        error: serverMessage(failure) ?? 'Không thể tải thông tin xã hội',
        staleReason: failure,
      })
    }
    updateState({ loading: false })
  }

  async function loadSocialStatsOnDemand() {
    const { socialStats, loading, staleReason } = store.getState()
    if ((!socialStats || staleReason) && !loading) await refreshStats()
  }
  return { store, operations: { refreshStats, loadSocialStatsOnDemand } }
}

export type SocialContext = SocialState & ReturnType<typeof createSocial>['operations']

const Context = createContext<SocialContext | undefined>(undefined)

/** Holds the learner's follow counters. The pages that show them start the load. */
export function SocialProvider({ children }: { children: ReactNode }) {
  const { contextValue } = useUserState('follow counters', createSocial)
  useRetryOnline(contextValue.staleReason, contextValue.refreshStats)
  return <Context value={contextValue}>{children}</Context>
}

export const useSocial = () => use(Context)!
