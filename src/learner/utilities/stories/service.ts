import { getList, path, getRecord } from '@/api/request'

/** A story in the library. */
export interface Story {
  id: number
  title: string
  description?: string | null
  content?: string | null
  /** A full address. */
  thumbnail_url?: string | null
  level?: StoryLevel | null
}

export interface StoryLevel {
  code?: string | null
  name?: string | null
}

/** A story as it is read. */
export interface StoryText {
  title?: string | null
  level?: StoryLevel | null
  /** Paragraphs, each in a line of its own. */
  content_en?: string | null
  content_vi?: string | null
  /** A full address. */
  image_url?: string | null
  /** Stored path of the recording. */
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
