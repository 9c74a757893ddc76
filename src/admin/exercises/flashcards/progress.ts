import type { Tone } from '@/admin/kit/parts'
import type { FlashcardProgress } from './types'

/** Labels of the familiarity levels. The index is the level, from 0 to 5. */
export const FAMILIARITY_LEVELS: { label: string; tone: Tone }[] = [
  { label: 'Chưa biết', tone: 'red' },
  { label: 'Mới học', tone: 'orange' },
  { label: 'Đã học', tone: 'yellow' },
  { label: 'Quen thuộc', tone: 'blue' },
  { label: 'Rất quen thuộc', tone: 'indigo' },
  { label: 'Đã thuộc', tone: 'green' },
]

export const getFamiliarity = (level: number) =>
  FAMILIARITY_LEVELS[level] ?? { label: 'Không xác định', tone: 'grey' as const }

export interface LearnerProgress {
  user: FlashcardProgress['user']
  rows: FlashcardProgress[]
  /** Number of items at each familiarity level. */
  countsByLevel: number[]
}

export function groupByLearner(progress: FlashcardProgress[]): LearnerProgress[] {
  const users = new Map(progress.map(({ user }) => [user.id, user]))
  return [...users.values()]
    .sort((a, b) => a.id - b.id)
    .map((user) => {
      const rows = progress.filter((row) => row.user.id === user.id)
      const countsByLevel = FAMILIARITY_LEVELS.map(
        (_, level) => rows.filter((row) => row.familiarity_level === level).length,
      )
      return { user, rows, countsByLevel }
    })
}
