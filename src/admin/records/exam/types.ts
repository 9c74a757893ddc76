/*
 * Extends the exam and attempt records with fields for the admin pages. Each added field may be
 * missing or null, so code that reads one needs a default.
 */
import type { StoredTranslations } from '@/admin/kit/translations'
import type { Exam, ExamAttempt } from '@/records/exam'

export interface AdminExam extends Exam {
  level_id?: number | null
  /** 0 means that the score has no maximum. */
  max_score?: number | null
  max_attempts?: number | null
  is_active?: boolean | null
  is_randomized?: boolean | null
  translations?: StoredTranslations | null
  created_at?: string | null
  level?: { name: string } | null
  lesson?: { name: string } | null
}

export interface AdminExamAttempt extends ExamAttempt {
  user?: { name: string } | null
}
