export const REWARD_CATEGORY_OPTIONS = [
  { value: 'avatar', label: 'Avatar' },
  { value: 'sticker', label: 'Sticker' },
  { value: 'effect', label: 'Hiệu ứng' },
  { value: 'theme', label: 'Giao diện' },
  { value: 'premium_content', label: 'Nội dung premium' },
]

export const categoryLabel = (category = '') =>
  REWARD_CATEGORY_OPTIONS.find(({ value }) => value === category)?.label ?? category

/** What learners buy with coins. */
export interface Reward {
  id: number
  name: string
  description?: string | null
  category?: string | null
  price?: number | null
  /** The form writes the first, the list reads the second. */
  is_active?: boolean | null
  is_available?: boolean | null
  /** Anything that belongs to the reward; the client doesn't read it. */
  metadata?: unknown
  image_url?: string | null
  purchase_count?: number | null
}
