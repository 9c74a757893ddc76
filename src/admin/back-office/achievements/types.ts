/**
 * Defines the achievement's shape and its type names, from which the filter options follow.
 */
export const ACHIEVEMENT_TYPE_LABELS: Record<string, string> = {
  xp: 'Điểm kinh nghiệm',
  lessons: 'Bài học',
  checkin: 'Điểm danh',
  exam: 'Bài kiểm tra',
  vocabulary: 'Từ vựng',
  listening: 'Nghe',
  special: 'Đặc biệt',
}

/**
 * Keeps the order of the labels above.
 */
export const ACHIEVEMENT_TYPE_OPTIONS = Object.entries(ACHIEVEMENT_TYPE_LABELS).map(
  ([value, label]) => ({ value, label }),
)

export interface AchievementFields {
  name: string
  description: string
  /** URL of the picture, or an empty string. */
  icon: string
  type: string
  requirement_value: number
  xp_reward: number
  coin_reward: number
  is_active: boolean
}

/**
 * Everything but the id may be missing, so readers need defaults.
 */
export type Achievement = { id: number } & Partial<AchievementFields>
