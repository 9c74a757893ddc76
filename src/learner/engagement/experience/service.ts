import { getList, path } from '@/api/request'

export type Timeframe = 'daily' | 'weekly' | 'monthly' | 'all_time'

export interface LeaderboardEntry {
  id: number
  name: string
  /** A path in the storage. */
  avatar?: string | null
  level: number
  total_xp: number
  /** Earned within the timeframe. */
  xp: number
}

/** The rows come in the order of their ranks. */
export const fetchExperienceLeaderboard = (timeframe: Timeframe = 'all_time') =>
  getList<LeaderboardEntry>(path`/experience/leaderboard`, 'Error fetching leaderboard:', {
    timeframe,
  })
