import { get, path } from '@/api/request'

interface Named {
  name?: string | null
}

export interface GamificationStatistics {
  achievements: {
    total_achievements?: number | null
    active_achievements?: number | null
    most_earned_achievement?: Named | null
    total_earned?: number | null
    users_with_achievements?: number | null
  }
  rewards: {
    total_rewards?: number | null
    active_rewards?: number | null
    most_purchased_reward?: Named | null
    total_revenue?: number | null
    total_purchases?: number | null
  }
  experience: {
    total_users?: number | null
    users_with_xp?: number | null
    total_xp?: number | null
    highest_level?: number | null
    average_xp?: number | null
  }
  checkins: {
    total_checkins?: number | null
    today_checkins?: number | null
    longest_streak?: number | null
  }
  coins: { total_coins?: number | null; users_with_coins?: number | null }
}

const fetchOverview = <Kind extends keyof GamificationStatistics>(kind: Kind) =>
  get<GamificationStatistics[Kind]>(
    path`/admin/${kind}/statistics/overview`,
    'Error fetching gamification statistics:',
  )

/** Fails if any of the five requests fails. */
export async function fetchGamificationStatistics(): Promise<GamificationStatistics> {
  const [achievements, rewards, experience, checkins, coins] = await Promise.all([
    fetchOverview('achievements'),
    fetchOverview('rewards'),
    fetchOverview('experience'),
    fetchOverview('checkins'),
    fetchOverview('coins'),
  ])
  return { achievements, rewards, experience, checkins, coins }
}
