import { postOnce } from '@/admin/kit/postOnce'
import type { Data, PagedResponse } from '@/api/responses'
import { type Query, del, get, getList, path, post } from '@/api/request'
import type { BlogCategory, BlogCategoryStatistics, BlogPost, BlogPostStatistics } from './types'

export const ADMIN_BLOG_API = path`/admin/blog`

export const fetchAdminBlogPostStatistics = () =>
  get<BlogPostStatistics>(
    path`${ADMIN_BLOG_API}/reports/statistics/posts`,
    'Error fetching statistics:',
  )

export const fetchAdminBlogCategoryStatistics = () =>
  get<BlogCategoryStatistics>(
    path`${ADMIN_BLOG_API}/reports/statistics/categories`,
    'Error fetching statistics:',
  )

export const fetchAdminBlogCategories = (query: Query = {}) =>
  getList<BlogCategory>(path`${ADMIN_BLOG_API}/categories`, 'Error fetching categories:', query)

export const fetchActiveBlogCategories = () =>
  fetchAdminBlogCategories({ paginate: false, active: true })

export const createAdminBlogCategory = (form: FormData) =>
  post<Data<BlogCategory>>(path`${ADMIN_BLOG_API}/categories`, 'Error adding category:', form)

export const updateAdminBlogCategory = (id: number, form: FormData) =>
  post<Data<BlogCategory>>(
    path`${ADMIN_BLOG_API}/categories/${id}`,
    'Error updating category:',
    form,
  )

export const deleteAdminBlogCategory = (id: number) =>
  del(path`${ADMIN_BLOG_API}/categories/${id}`, 'Error deleting category:')

export const updateAdminBlogCategorySortOrder = (
  categories: { id: number; sort_order: number }[],
) =>
  post(path`${ADMIN_BLOG_API}/categories/update-sort-order`, 'Error updating sort order:', {
    categories,
  })

export const bulkUpdateAdminBlogCategoryStatus = (category_ids: number[], is_active: boolean) =>
  post(path`${ADMIN_BLOG_API}/categories/bulk-update-status`, 'Error bulk updating categories:', {
    category_ids,
    is_active,
  })

export const bulkDeleteAdminBlogCategories = (category_ids: number[]) =>
  post(path`${ADMIN_BLOG_API}/categories/bulk-delete`, 'Error bulk deleting categories:', {
    category_ids,
  })

/** The response contains the posts in `data.data`. Its paging fields are either in `data` or beside it. */
export async function fetchAdminBlogPosts(query: Query): Promise<PagedResponse<BlogPost>> {
  const { data, ...paging } = await get<{ data?: PagedResponse<BlogPost> }>(
    path`${ADMIN_BLOG_API}/posts`,
    'Error fetching posts:',
    query,
  )
  return { ...data, ...paging, data: data?.data ?? [] }
}

export const createAdminBlogPost = (form: FormData) =>
  post<Data<BlogPost>>(path`${ADMIN_BLOG_API}/posts`, 'Error adding post:', form)

export const updateAdminBlogPost = (id: number, form: FormData) =>
  post<Data<BlogPost>>(path`${ADMIN_BLOG_API}/posts/${id}`, 'Error updating post:', form)

export const deleteAdminBlogPost = (id: number) =>
  del(path`${ADMIN_BLOG_API}/posts/${id}`, 'Error deleting post:')

export const bulkUpdateAdminBlogPostStatus = (post_ids: number[], status: string) =>
  post(path`${ADMIN_BLOG_API}/posts/bulk-update-status`, 'Error bulk updating posts:', {
    post_ids,
    status,
  })

export const bulkDeleteAdminBlogPosts = (post_ids: number[]) =>
  post(path`${ADMIN_BLOG_API}/posts/bulk-delete`, 'Error bulk deleting posts:', { post_ids })

export interface BlogGeneration {
  useAI: boolean
  aiProvider: string
  topicId: number | null
  generateAll: boolean
}

export const generateAdminBlogPosts = (options: BlogGeneration) =>
  postOnce(path`${ADMIN_BLOG_API}/posts/generate/from-topics`, 'Error generating posts:', {
    use_ai: options.useAI,
    ai_provider: options.aiProvider,
    all: options.generateAll,
    topic_id: options.topicId ?? undefined,
  })
