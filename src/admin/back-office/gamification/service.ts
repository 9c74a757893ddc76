import { get, path } from '@/api/request'

interface Named {
  name?: string
}

export interface GamificationStatistics {
  achievements: {
    total_achievements?: number
    active_achievements?: number
    most_earned_achievement?: Named | null
    total_earned?: number
    users_with_achievements?: number
  }
  rewards: {
    total_rewards?: number
    active_rewards?: number
    most_purchased_reward?: Named | null
    total_revenue?: number
    total_purchases?: number
  }
  experience: {
    total_users?: number
    users_with_xp?: number
    total_xp?: number
    highest_level?: number
    average_xp?: number
  }
  checkins: { total_checkins?: number; today_checkins?: number; longest_streak?: number }
  coins: { total_coins?: number; users_with_coins?: number }
}

const overview = <Kind extends keyof GamificationStatistics>(kind: Kind) =>
  get<GamificationStatistics[Kind]>(
    path`/admin/${kind}/statistics/overview`,
    'Error fetching gamification statistics:',
  )

/** The five stand or fall together. */
export async function fetchGamificationStatistics(): Promise<GamificationStatistics> {
  const [achievements, rewards, experience, checkins, coins] = await Promise.all([
    overview('achievements'),
    overview('rewards'),
    overview('experience'),
    overview('checkins'),
    overview('coins'),
  ])
  return { achievements, rewards, experience, checkins, coins }
}
