import { getList, path } from '@/api/request'

export type Timeframe = 'daily' | 'weekly' | 'monthly' | 'all_time'

export interface LeaderboardEntry {
  id: number
  name: string
  /** A path on the storage server. */
  avatar?: string | null
  level: number
  total_xp: number
  /** The points earned within the requested timeframe. */
  xp: number
}

/** The response is sorted by rank. */
export const fetchExperienceLeaderboard = (timeframe: Timeframe = 'all_time') =>
  getList<LeaderboardEntry>(path`/experience/leaderboard`, 'Error fetching leaderboard:', {
    timeframe,
  })
