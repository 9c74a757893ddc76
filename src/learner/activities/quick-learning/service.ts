import type { Data } from '@/api/answers'
import { get, path } from '@/api/request'

export const TOPICS_API = path`/topics`

export interface Topic {
  id: number
  name: string
  description?: string
}

/** What a batch holds. */
export type QuickLearningMode = 'vocabulary' | 'sentence' | 'mixed'

interface Sound {
  /** Stored path. */
  audio_url?: string
  full_url?: string
  url?: string
  is_default?: boolean
}

interface Word {
  id: number
  word: string
  ipa?: string | null
  meanings?: { meaning: string }[]
  audios?: Sound[]
}

interface Sentence {
  id: number
  name?: string
  /** Other names under which the sentence comes. */
  english?: string
  text?: string
  ipa?: string | null
  translate_vn?: string | null
  translations?: { name?: string } | null
  vietnamese?: string
  audios?: Sound[]
}

export type TopicStudyItem =
  | { type: 'vocabulary'; data: Word }
  | { type: 'sentence'; data: Sentence }

export interface TopicStudyList {
  topic_id: number
  method: QuickLearningMode
  algorithm: string
  total: number
  /** In the order in which they are played. */
  items: TopicStudyItem[]
}

export const fetchTopic = (id: string) =>
  get<Data<Topic>>(path`${TOPICS_API}/${id}`, 'Error fetching topic:')

export const fetchTopicStudyList = (
  topicId: string,
  params: { method: QuickLearningMode; limit: number; algorithm: string },
) =>
  get<Partial<Data<Partial<TopicStudyList>>>>(
    path`${TOPICS_API}/${topicId}/study-list`,
    'Error fetching topic study list:',
    params,
  )
