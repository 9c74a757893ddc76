/** A learner's result in an exercise. */
export interface ListeningProgress {
  id: number
  user_id: number
  listening_exercise_id: number
  score?: number | null
  max_score?: number | null
  completed?: boolean | null
  completed_at?: string | null
  updated_at?: string | null
}
