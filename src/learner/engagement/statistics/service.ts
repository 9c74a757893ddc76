import { get, path } from '@/api/request'

/** The number of words or sentences at each review level. The keys are "level_0" to "level_5" and "mastered". */
export type LevelCounts = Partial<Record<string, number>>

/** Some servers send a number, others a formatted text. */
export type Percentage = number | string | null | undefined

export interface UserStatsDashboard {
  learning_progress?: {
    completion_percentage?: Percentage
    completed_lessons: number
    study_streak?: number | null
    /** Seconds. */
    total_study_time?: number | string | null
  } | null
  vocabulary_stats?: {
    mastery_percentage?: Percentage
    mastered_vocabularies: number
    total_vocabularies: number
    vocabularies_by_level?: LevelCounts | null
  } | null
  sentence_stats?: {
    mastery_percentage?: Percentage
    mastered_sentences: number
    total_sentences: number
    sentences_by_level?: LevelCounts | null
  } | null
}

interface History {
  labels?: string[] | null
  data?: number[] | null
}

export interface LearningProgressStats {
  /** Seconds. */
  study_time_history?: History | null
  lesson_completion_history?: History | null
}

export const fetchUserStatsDashboard = () =>
  get<UserStatsDashboard>(path`/user/stats/dashboard`, 'Error fetching dashboard stats:')
export const fetchLearningProgressStats = (period = 'weekly') =>
  get<LearningProgressStats>(
    path`/user/stats/learning-progress`,
    'Error fetching learning progress stats:',
    { period },
  )
