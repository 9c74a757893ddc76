import { type ReactNode, createContext, use } from 'react'
import { createStore } from 'zustand'
import { watchKept } from '@/api/cachedResponses'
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
  lack?: unknown
}

function createSocial() {
  const store = createStore<SocialState>()(() => ({ loading: false }))
  const begin = newestLoad(store)

  async function refreshStats() {
    if (!currentUser()) return
    const keep = begin()
    const hasKept = watchKept()
    const mustBeNew = store.getState().socialStats !== undefined
    keep({ loading: true, error: undefined, lack: undefined })
    try {
      const { success, data } = await fetchSocialStats({ mustBeNew })
      if (success) keep({ socialStats: data })
      if (hasKept()) keep({ lack: {} })
    } catch (failure) {
      keep({
        error: serverMessage(failure) ?? 'Không thể tải thông tin xã hội',
        lack: failure,
      })
    }
    keep({ loading: false })
  }

  async function loadSocialStatsOnDemand() {
    const { socialStats, loading, lack } = store.getState()
    if ((!socialStats || lack) && !loading) await refreshStats()
  }
  return { store, operations: { refreshStats, loadSocialStatsOnDemand } }
}

export type SocialContext = SocialState & ReturnType<typeof createSocial>['operations']

const Context = createContext<SocialContext | undefined>(undefined)

/** Holds the learner's follow counters. The pages that show them ask for the load. */
export function SocialProvider({ children }: { children: ReactNode }) {
  const { shared } = useUserState('follow counters', createSocial)
  useRetryOnline(shared.lack, shared.refreshStats)
  return <Context value={shared}>{children}</Context>
}

export const useSocial = () => use(Context)!
