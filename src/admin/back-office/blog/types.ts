import type { Option, Tone } from '@/admin/kit/parts'

interface Stored {
  id: number
  slug?: string | null
  meta_title?: string | null
  meta_description?: string | null
  meta_keywords?: string | null
  created_at?: string | null
}

export interface BlogCategory extends Stored {
  name: string
  description?: string | null
  /** Contains a complete URL. */
  image?: { url?: string | null } | null
  is_active?: boolean | null
  sort_order?: number | null
  posts_count?: number | null
  /** Number of published posts. */
  active_posts_count?: number | null
}

export interface BlogPost extends Stored {
  title: string
  excerpt?: string | null
  /** Formatted as HTML. */
  content?: string | null
  /** An object with a complete URL, or the stored path as text. */
  featured_image?: { url?: string | null } | string | null
  status?: string | null
  is_featured?: boolean | null
  category?: { id: number; name: string } | null
  author?: { name?: string | null } | null
  views_count?: number | null
  /** In minutes. */
  reading_time?: number | null
  published_at?: string | null
}

export interface BlogCategoryStatistics {
  total_categories?: number | null
  active_categories?: number | null
  inactive_categories?: number | null
  categories_with_posts?: number | null
  empty_categories?: number | null
  most_popular_category?: BlogCategory | null
}

export interface BlogPostStatistics {
  total_posts?: number | null
  published_posts?: number | null
  draft_posts?: number | null
  archived_posts?: number | null
  featured_posts?: number | null
  posts_this_month?: number | null
  total_views?: number | null
  most_viewed_post?: BlogPost | null
  recent_posts?: BlogPost[] | null
}

export const blogPostStatuses: (Option & { tone: Tone })[] = [
  { value: 'draft', label: 'Bản nháp', tone: 'grey' },
  { value: 'published', label: 'Đã xuất bản', tone: 'green' },
  { value: 'archived', label: 'Lưu trữ', tone: 'red' },
]
