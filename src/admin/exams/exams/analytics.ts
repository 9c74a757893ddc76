import type { AdminExamAttempt } from '@/admin/records/exam/types'

export interface ExamAnalyticsSummary {
  totalAttempts: number
  /** In percent, like `averageScore`. */
  passRate: number
  averageScore: number
  /** In seconds. */
  averageTime: number
}

/** Expects completed attempts only. */
export function summarizeAttempts(attempts: AdminExamAttempt[]): ExamAnalyticsSummary {
  const { length } = attempts
  const average = (value: (attempt: AdminExamAttempt) => unknown) =>
    attempts.reduce((sum, attempt) => sum + (Number(value(attempt)) || 0), 0) / (length || 1)
  return {
    totalAttempts: length,
    passRate: 100 * average(({ is_passed }) => is_passed),
    averageScore: average(({ score_percentage }) => score_percentage),
    averageTime: average(({ time_spent }) => time_spent),
  }
}

/** Returns minutes and seconds, rounded to a tenth: "2:05", "1:15.5". */
export function formatDuration(seconds: number) {
  const tenths = Math.round(seconds * 10)
  const remainingSeconds = (tenths % 600) / 10
  return `${Math.floor(tenths / 600)}:${remainingSeconds < 10 ? '0' : ''}${remainingSeconds}`
}
