import { type ReactNode, createContext, useCallback, useEffect, useMemo, useState } from 'react'
import { createStore } from 'zustand'
import type { Data } from '@/api/responses'
import { useAuth } from './AuthProvider'
import { XpToast } from './XpToast'
import {
  type CheckinStatus,
  type Figures,
  type UserExperience,
  fetchAchievementProgress,
  fetchCheckinStreak,
  fetchExperience,
  fetchTodayCheckinStatus,
  fetchUserAchievements,
  fetchWalletInfo,
} from './gamification'
import { currentUser } from './user'
import { createLoadStarter, useUserState, createSetStateForCurrentUser } from './userState'

interface GamificationState {
  experience?: UserExperience
  checkinStatus?: CheckinStatus
  streakInfo?: Figures
  achievements: Figures[]
  achievementProgress?: Figures
  walletInfo?: Figures
  loading: boolean
}

const readData = <T,>(request: Promise<Data<T | null>>) =>
  request.then(({ data }) => data ?? undefined)
const readDataOrIgnoreFailure = <T,>(request: Promise<Data<T | null>>) =>
  readData(request).catch(() => undefined)

function createGamification() {
  const store = createStore<GamificationState>()(() => ({ achievements: [], loading: true }))
  const startLoad = createLoadStarter(store)

  /** Reloads one group of figures. A failure is logged, and the function then returns undefined. */
  async function reloadGroup<Group extends Partial<GamificationState>>(
    log: string,
    read: () => Promise<Group>,
  ): Promise<Group | undefined> {
    const updateState = createSetStateForCurrentUser(store)
    try {
      const group = await read()
      updateState(group)
      return group
    } catch (failure) {
      console.error(log, failure)
      return undefined
    }
  }

  const operations = {
    async updateExperience() {
      const group = await reloadGroup('Error updating experience data:', async () => ({
        experience: await readData(fetchExperience()),
      }))
      return group?.experience
    },

    async updateWalletInfo() {
      const group = await reloadGroup('Error updating wallet info:', async () => ({
        walletInfo: await readData(fetchWalletInfo()),
      }))
      return group?.walletInfo
    },

    updateCheckinStatus: () =>
      reloadGroup('Error updating checkin status:', async () => {
        const [checkinStatus, streakInfo] = await Promise.all([
          readData(fetchTodayCheckinStatus()),
          readData(fetchCheckinStreak()),
        ])
        return { checkinStatus, streakInfo }
      }),

    async updateAchievements() {
      const group = await reloadGroup('Error updating achievements:', async () => {
        const [achievements, achievementProgress] = await Promise.all([
          readData(fetchUserAchievements()),
          readData(fetchAchievementProgress()),
        ])
        return { achievements: achievements ?? [], achievementProgress }
      })
      return group && { achievements: group.achievements, progress: group.achievementProgress }
    },

    async refreshGamificationData() {
      const updateState = startLoad()
      updateState({ loading: true })
      const [experience, checkinStatus, streakInfo, achievements, achievementProgress, walletInfo] =
        await Promise.all([
          readDataOrIgnoreFailure(fetchExperience()),
          readDataOrIgnoreFailure(fetchTodayCheckinStatus()),
          readDataOrIgnoreFailure(fetchCheckinStreak()),
          readDataOrIgnoreFailure(fetchUserAchievements()),
          readDataOrIgnoreFailure(fetchAchievementProgress()),
          readDataOrIgnoreFailure(fetchWalletInfo()),
        ])
      const figures = { experience, checkinStatus, streakInfo, achievementProgress, walletInfo }
      updateState({ ...figures, achievements: achievements ?? [], loading: false })
    },

    async loadGamificationDataOnDemand() {
      const { experience, loading } = store.getState()
      if (!experience && !loading && currentUser()) await operations.refreshGamificationData()
    },
  }
  return { store, operations }
}

type Operations = ReturnType<typeof createGamification>['operations']

export type GamificationContext = GamificationState &
  Operations & { showXpNotification: (xp: number, message?: string) => void }

export const GamificationContext = createContext<GamificationContext | undefined>(undefined)

/**
 * Holds the learner's experience, check-in, achievements and coins. `loadGamificationDataOnDemand`
 * loads them, but no page calls it yet.
 */
export function GamificationProvider({ children }: { children: ReactNode }) {
  const { user } = useAuth()
  const { store, contextValue } = useUserState('experience figures', createGamification)
  const [toast, setToast] = useState({ show: false, xp: 0, message: '', id: 0 })

  // `loading` is true for each new user, but `loadGamificationDataOnDemand` starts a load only if
  // `loading` is false.
  useEffect(() => store.setState({ loading: false }), [store, user])

  const showXpNotification = useCallback(
    (xp: number, message = '') =>
      setToast((previous) => ({ show: true, xp, message, id: previous.id + 1 })),
    [],
  )
  const valueWithToast = useMemo(
    () => ({ ...contextValue, showXpNotification }),
    [contextValue, showXpNotification],
  )
  return (
    <GamificationContext value={valueWithToast}>
      {children}
      <XpToast
        // A new key restarts the animation, even if the text is the same.
        key={toast.id}
        xp={toast.xp}
        message={toast.message}
        show={toast.show}
        onClose={() => setToast((previous) => ({ ...previous, show: false }))}
      />
    </GamificationContext>
  )
}
