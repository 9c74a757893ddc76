import { type ReactNode, createContext, use } from 'react'
import { createStore } from 'zustand'
import { watchCachedResponses } from '@/api/cachedResponses'
import { serverMessage } from '@/api/request'
import { useRetryOnline } from '@/ui/useLoaded'
import { type SocialStats, fetchSocialStats } from './social'
import { currentUser } from './user'
import { newestLoad, useUserState } from './userState'

interface SocialState {
  socialStats?: SocialStats
  loading: boolean
  error?: string
  /** Why the counters aren't there, or are those of an earlier visit. */
  staleReason?: unknown
}

function createSocial() {
  const store = createStore<SocialState>()(() => ({ loading: false }))
  const begin = newestLoad(store)

  async function refreshStats() {
    if (!currentUser()) return
    const keep = begin()
    const hasKept = watchCachedResponses()
    const requireFresh = store.getState().socialStats !== undefined
    keep({ loading: true, error: undefined, staleReason: undefined })
    try {
      const { success, data } = await fetchSocialStats({ requireFresh })
      if (success) keep({ socialStats: data })
      if (hasKept()) keep({ staleReason: {} })
    } catch (failure) {
      keep({
        error: serverMessage(failure) ?? 'Không thể tải thông tin xã hội',
        staleReason: failure,
      })
    }
    keep({ loading: false })
  }

  async function loadSocialStatsOnDemand() {
    const { socialStats, loading, staleReason } = store.getState()
    if ((!socialStats || staleReason) && !loading) await refreshStats()
  }
  return { store, operations: { refreshStats, loadSocialStatsOnDemand } }
}

export type SocialContext = SocialState & ReturnType<typeof createSocial>['operations']

const Context = createContext<SocialContext | undefined>(undefined)

/** Holds the learner's follow counters. The pages that show them ask for the load. */
export function SocialProvider({ children }: { children: ReactNode }) {
  const { shared } = useUserState('follow counters', createSocial)
  useRetryOnline(shared.staleReason, shared.refreshStats)
  return <Context value={shared}>{children}</Context>
}

export const useSocial = () => use(Context)!
