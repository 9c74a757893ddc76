import type { Option, Tone } from '@/admin/kit/parts'

interface Stored {
  id: number
  slug?: string
  meta_title?: string | null
  meta_description?: string | null
  meta_keywords?: string | null
  created_at?: string | null
}

export interface BlogCategory extends Stored {
  name: string
  description?: string | null
  /** Its address is complete. */
  image?: { url?: string | null } | null
  is_active?: boolean
  sort_order?: number
  posts_count?: number
  /** Published posts alone. */
  active_posts_count?: number
}

export interface BlogPost extends Stored {
  title: string
  excerpt?: string | null
  /** HTML. */
  content?: string | null
  /** A complete address, or a stored path. */
  featured_image?: { url?: string | null } | string | null
  status?: string
  is_featured?: boolean
  category?: { id: number; name: string } | null
  author?: { name?: string } | null
  views_count?: number
  /** In minutes. */
  reading_time?: number
  published_at?: string | null
}

export interface BlogCategoryStatistics {
  total_categories?: number
  active_categories?: number
  inactive_categories?: number
  categories_with_posts?: number
  empty_categories?: number
  most_popular_category?: BlogCategory | null
}

export interface BlogPostStatistics {
  total_posts?: number
  published_posts?: number
  draft_posts?: number
  archived_posts?: number
  featured_posts?: number
  posts_this_month?: number
  total_views?: number
  most_viewed_post?: BlogPost | null
  recent_posts?: BlogPost[] | null
}

export const blogPostStatuses: (Option & { tone: Tone })[] = [
  { value: 'draft', label: 'Bản nháp', tone: 'grey' },
  { value: 'published', label: 'Đã xuất bản', tone: 'green' },
  { value: 'archived', label: 'Lưu trữ', tone: 'red' },
]
