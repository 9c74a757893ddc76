import { type Level, levels } from '../accounts/learnerProfile'
import { type Feature, type Request, idOf, notFound } from '../http'
import { listPage } from '../lists'
import { fileAddress } from '../media'
import { recording } from '../seed/curriculum'
import { seedStories } from '../seed/stories'
import type { Row, Store, Table } from '../store'
import type { Translations } from '../translations'

export interface Story extends Row {
  title: string
  description: string
  content_en: string
  content_vi: string
  level_id: number | null
  is_active: boolean
  /** Stored paths of the picture and of the two recordings. */
  thumbnail: string | null
  audio_en: string | null
  audio_vi: string | null
  translations: Translations<{ title: string; content: string }>
  created_at: string
  updated_at: string
}

export const storyTable = (store: Store): Table<Story> => store.table('stories')

export const stories: Feature = {
  name: 'stories',

  seed(store) {
    const created_at = new Date().toISOString()
    for (const [i, { title, vi, description = '', level, ...more }] of seedStories.entries()) {
      const content_vi = more.text.map(([, text]) => text).join('\n\n')
      storyTable(store).insert({
        title,
        description,
        content_en: more.text.map(([text]) => text).join('\n\n'),
        content_vi,
        level_id: levels(store).find(({ code }) => code === level)?.id ?? null,
        is_active: true,
        thumbnail: more.picture ? `images/topic-${more.picture}.webp` : null,
        audio_en: more.isSpoken ? recording('story', i + 1) : null,
        audio_vi: null,
        translations: { vi: { title: vi, content: content_vi } },
        created_at,
        updated_at: created_at,
      })
    }
  },

  routes({ learner }, store) {
    const offered = () => storyTable(store).filter((story) => story.is_active)
    const levelOf = ({ level_id }: Story): Pick<Level, 'code' | 'name'> | null => {
      const level = levels(store).get(level_id ?? 0)
      return level ? { code: level.code, name: level.name } : null
    }
    const nextPage = (c: Request, page: number) => {
      const address = new URL(c.req.url)
      address.searchParams.set('page', String(page))
      return address.href
    }

    learner.get('/stories', (c) => {
      const { data, meta } = listPage(c, offered(), {
        search: ['title', 'description', 'content_en'],
        filters: ['level_id'],
        perPage: 12,
      })
      const { current_page, last_page } = meta
      return c.json({
        ...meta,
        next_page_url: current_page < last_page ? nextPage(c, current_page + 1) : null,
        data: data.map((story) => ({
          id: story.id,
          title: story.title,
          description: story.description,
          content: story.content_en,
          thumbnail_url: fileAddress(c, story.thumbnail),
          level: levelOf(story),
        })),
      })
    })

    learner.get('/stories/:id', (c) => {
      const story = offered().find(({ id }) => id === idOf(c))
      if (!story) throw notFound()
      const { id, title, content_en, content_vi, thumbnail, audio_en: audio } = story
      const image_url = fileAddress(c, thumbnail)
      return c.json({ data: { id, title, content_en, content_vi, image_url, audio } })
    })
  },
}
