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
import { newestLoad, useUserState, whileSameUser } from './userState'

interface GamificationState {
  experience?: UserExperience
  checkinStatus?: CheckinStatus
  streakInfo?: Figures
  achievements: Figures[]
  achievementProgress?: Figures
  walletInfo?: Figures
  loading: boolean
}

const dataOf = <T,>(answer: Promise<Data<T | null>>) => answer.then(({ data }) => data ?? undefined)
const dataIfAny = <T,>(answer: Promise<Data<T | null>>) => dataOf(answer).catch(() => undefined)

function createGamification() {
  const store = createStore<GamificationState>()(() => ({ achievements: [], loading: true }))
  const begin = newestLoad(store)

  /** Reloads one group of figures. It never fails towards its caller: without an answer it gives nothing. */
  async function update<Group extends Partial<GamificationState>>(
    log: string,
    read: () => Promise<Group>,
  ): Promise<Group | undefined> {
    const keep = whileSameUser(store)
    try {
      const group = await read()
      keep(group)
      return group
    } catch (failure) {
      console.error(log, failure)
      return undefined
    }
  }

  const operations = {
    async updateExperience() {
      const group = await update('Error updating experience data:', async () => ({
        experience: await dataOf(fetchExperience()),
      }))
      return group?.experience
    },

    async updateWalletInfo() {
      const group = await update('Error updating wallet info:', async () => ({
        walletInfo: await dataOf(fetchWalletInfo()),
      }))
      return group?.walletInfo
    },

    updateCheckinStatus: () =>
      update('Error updating checkin status:', async () => {
        const [checkinStatus, streakInfo] = await Promise.all([
          dataOf(fetchTodayCheckinStatus()),
          dataOf(fetchCheckinStreak()),
        ])
        return { checkinStatus, streakInfo }
      }),

    async updateAchievements() {
      const group = await update('Error updating achievements:', async () => {
        const [achievements, achievementProgress] = await Promise.all([
          dataOf(fetchUserAchievements()),
          dataOf(fetchAchievementProgress()),
        ])
        return { achievements: achievements ?? [], achievementProgress }
      })
      return group && { achievements: group.achievements, progress: group.achievementProgress }
    },

    async refreshGamificationData() {
      const keep = begin()
      keep({ loading: true })
      const [experience, checkinStatus, streakInfo, achievements, achievementProgress, walletInfo] =
        await Promise.all([
          dataIfAny(fetchExperience()),
          dataIfAny(fetchTodayCheckinStatus()),
          dataIfAny(fetchCheckinStreak()),
          dataIfAny(fetchUserAchievements()),
          dataIfAny(fetchAchievementProgress()),
          dataIfAny(fetchWalletInfo()),
        ])
      const figures = { experience, checkinStatus, streakInfo, achievementProgress, walletInfo }
      keep({ ...figures, achievements: achievements ?? [], loading: false })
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

/** Holds the learner's experience, check-in, achievements and coins. Whoever shows them asks for the load. */
export function GamificationProvider({ children }: { children: ReactNode }) {
  const { user } = useAuth()
  const { store, shared } = useUserState('experience figures', createGamification)
  const [toast, setToast] = useState({ show: false, xp: 0, message: '', number: 0 })

  useEffect(() => store.setState({ loading: false }), [store, user])

  const showXpNotification = useCallback(
    (xp: number, message = '') =>
      setToast(({ number }) => ({ show: true, xp, message, number: number + 1 })),
    [],
  )
  const value = useMemo(() => ({ ...shared, showXpNotification }), [shared, showXpNotification])
  return (
    <GamificationContext value={value}>
      {children}
      <XpToast
        // Another toast starts the sequence anew, even with the same figures.
        key={toast.number}
        xp={toast.xp}
        message={toast.message}
        show={toast.show}
        onClose={() => setToast((old) => ({ ...old, show: false }))}
      />
    </GamificationContext>
  )
}
