import { getList, path, getRecord } from '@/api/request'

/** A story as the list of stories shows it. */
export interface Story {
  id: number
  title: string
  description?: string | null
  content?: string | null
  /** A full URL. */
  thumbnail_url?: string | null
  level?: StoryLevel | null
}

export interface StoryLevel {
  code?: string | null
  name?: string | null
}

/** The story on its own page, with the text in both languages. */
export interface StoryText {
  title?: string | null
  level?: StoryLevel | null
  /** Each line is a paragraph. */
  content_en?: string | null
  content_vi?: string | null
  /** A full URL. */
  image_url?: string | null
  /** The path of the recording on the server. */
  audio?: string | null
}

export const fetchStories = (query: { search: string; level_id: string; page: number }) =>
  getList<Story>(path`/stories`, 'Error loading stories:', {
    search: query.search || undefined,
    level_id: query.level_id || undefined,
    active: true,
    per_page: 12,
    page: query.page,
  })

export const fetchStory = (id: string) =>
  getRecord<StoryText>(path`/stories/${id}`, 'Error loading story:')
