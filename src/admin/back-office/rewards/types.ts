export const REWARD_CATEGORY_OPTIONS = [
  { value: 'avatar', label: 'Avatar' },
  { value: 'sticker', label: 'Sticker' },
  { value: 'effect', label: 'Hiệu ứng' },
  { value: 'theme', label: 'Giao diện' },
  { value: 'premium_content', label: 'Nội dung premium' },
]

export const getRewardCategoryLabel = (category = '') =>
  REWARD_CATEGORY_OPTIONS.find(({ value }) => value === category)?.label ?? category

/** Something that learners buy with coins, such as a sticker. */
export interface Reward {
  id: number
  name: string
  description?: string | null
  category?: string | null
  price?: number | null
  /** Whether the reward is switched on in its form. */
  is_active?: boolean | null
  /** Whether learners can buy the reward. The list shows this field. */
  is_available?: boolean | null
  /** Any JSON. Only other clients use it. */
  metadata?: unknown
  image_url?: string | null
  purchase_count?: number | null
}
