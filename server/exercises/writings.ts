/*
 * Stores writing exercises with their segments and registers administrator endpoints for both.
 * Seeding creates a writing for each of the first three topics and copies the text of the topic's
 * sentences into segments, without keeping a sentence id. The sentences must therefore be stored
 * before this seed runs.
 */
import { levels } from '../accounts/learnerProfile'
import { courseTables } from '../courses/courses'
import type { Feature } from '../http'
import { sentences } from '../language/sentences'
import { addResource } from '../resource'
import { topics } from '../seed/curriculum'
import type { Row, Store, Table } from '../store'

interface Writing extends Row {
  title: string
  description: string
  type: string
  order: number
  level_id: number | null
  lesson_id: number | null
  is_active: boolean
  audio_type: string | null
  duration_seconds: number | null
  created_at: string
}

interface Segment extends Row {
  writing_id: number
  english_text: string
  vietnamese_text: string
  order: number
  start_time: number | null
  end_time: number | null
  speaker: string | null
}

const writings = (store: Store): Table<Writing> => store.table('writings')
export const segments = (store: Store): Table<Segment> => store.table('writing_segments')

/**
 * Shared by the seeded segments and the defaults of new ones, so both start without times or a
 * speaker.
 */
const untimed = { start_time: null, end_time: null, speaker: null }

/** Endpoints for administrators to edit writing exercises. The learners' pages don't use them. */
export const writingExercises: Feature = {
  name: 'writings',

  seed(store) {
    // The types alternate: indexes 0 and 2 become 'listening_to_write', index 1
    // 'translation_writing'. Only the first writing belongs to a lesson.
    for (const [i, topic] of topics.slice(0, 3).entries()) {
      const { id: writing_id } = writings(store).insert({
        title: topic.name,
        description: '',
        type: i % 2 ? 'translation_writing' : 'listening_to_write',
        order: i,
        level_id: 1,
        // The lesson with this id is added later, together with the courses.
        lesson_id: i ? null : 4,
        is_active: true,
        audio_type: null,
        duration_seconds: null,
        created_at: new Date().toISOString(),
      })
      // Topic ids are expected to be the position in `topics` plus one, so index 2 selects
      // `topic_id` 3.
      const topicSentences = sentences(store).filter(({ topic_id }) => topic_id === i + 1)
      for (const [j, { name, translate_vn }] of topicSentences.entries()) {
        segments(store).insert({
          writing_id,
          english_text: name,
          vietnamese_text: translate_vn,
          order: j + 1,
          ...untimed,
        })
      }
    }
  },

  routes({ admin }, store) {
    addResource(admin, '/writings', writings(store), {
      search: ['title', 'description'],
      filters: ['lesson_id', 'level_id', 'is_active', ['type', 'audio_type']],
      required: ['title'],
      numbers: ['order', 'level_id'],
      switches: ['is_active'],
      defaults: () => ({
        level_id: null,
        lesson_id: null,
        audio_type: null,
        duration_seconds: null,
      }),
      // Adds the whole level and lesson next to their ids. A null id is looked up as 0, and a
      // lookup that finds no row gives null, so a writing without a level or lesson can still be
      // shown.
      toResponse: (writing) => ({
        ...writing,
        level: levels(store).get(writing.level_id ?? 0) ?? null,
        lesson: courseTables(store).lessons.get(writing.lesson_id ?? 0) ?? null,
      }),
    })
    // `:parent` in the path is the id of a writing, and `writing_id` is the field of a segment
    // that refers to it.
    addResource(admin, '/writings/:parent/segments', segments(store), {
      parent: { table: writings(store), key: 'writing_id' },
      hasOrderField: true,
      required: ['english_text', 'vietnamese_text'],
      // Returns the shared object itself, not a copy, so nothing may change it in place.
      defaults: () => untimed,
    })
  },
}
