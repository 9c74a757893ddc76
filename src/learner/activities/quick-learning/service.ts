import type { Data } from '@/api/responses'
import { get, path, getRecord } from '@/api/request'

export const TOPICS_API = path`/topics`

export interface Topic {
  id: number
  name: string
  description?: string | null
}

/** The kind of items in a batch. */
export type QuickLearningMode = 'vocabulary' | 'sentence' | 'mixed'

interface Sound {
  /** Path below the storage folder. */
  audio_url?: string | null
  full_url?: string | null
  url?: string | null
  is_default?: boolean | null
}

interface Word {
  id: number
  word?: string | null
  ipa?: string | null
  meanings?: { meaning: string }[] | null
  audios?: Sound[] | null
}

interface Sentence {
  id: number
  name?: string | null
  /** `english` and `text` replace `name` in some responses. */
  english?: string | null
  text?: string | null
  ipa?: string | null
  translate_vn?: string | null
  translations?: { name?: string | null } | null
  vietnamese?: string | null
  audios?: Sound[] | null
}

export type TopicStudyItem =
  | { type: 'vocabulary'; data?: Word | null }
  | { type: 'sentence'; data?: Sentence | null }

export interface TopicStudyList {
  topic_id: number
  method: QuickLearningMode
  algorithm: string
  total: number
  /** In playing order. */
  items: TopicStudyItem[]
}

export const fetchTopic = (id: string) =>
  getRecord<Topic>(path`${TOPICS_API}/${id}`, 'Error fetching topic:')

export const fetchTopicStudyList = (
  topicId: string,
  params: { method: QuickLearningMode; limit: number; algorithm: string },
) =>
  get<Partial<Data<Partial<TopicStudyList>>>>(
    path`${TOPICS_API}/${topicId}/study-list`,
    'Error fetching topic study list:',
    params,
  )
