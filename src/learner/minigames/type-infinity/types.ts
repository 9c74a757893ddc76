export interface TypeInfinitySettings {
  difficulty: 'easy' | 'medium' | 'hard'
  content_type: 'words' | 'sentences' | 'mixed'
  /** An "endless" game ends with the first mistake, a "timed" game after `time_limit` seconds. */
  game_mode: 'endless' | 'timed'
  time_limit: number
  sound_enabled: boolean
}

export interface TypeInfinityWord {
  id: number
  text: string
  /** Any value other than "vocabulary" means a sentence. */
  type: string
  points: number
  translation?: { word?: string | null; name?: string | null } | null
}

/** A word as the server sends it. A word that was deleted during the game has no text. */
export interface ReceivedWord extends Omit<TypeInfinityWord, 'text'> {
  text?: string | null
}

export interface TypeInfinitySession {
  game_id: number | string
  words_batch: ReceivedWord[]
  current_word_index: number
  score: number
  words_completed: number
}

export interface TypeInfinityWordsBatch {
  words_batch?: ReceivedWord[] | null
  game_ended?: boolean | null
  reason?: string | null
}

export interface TypeInfinityCompletedWord {
  word_id: number
  points: number
  /** In seconds, with decimals. */
  time_taken: number
  is_correct: boolean
  typed_text: string
  completed_at: number
}

export type EndReason = 'incorrect_word' | 'word_timeout' | 'time_up' | 'no_more_words' | 'manual'

export interface TypeInfinityStats {
  total_words: number
  correct_words: number
  accuracy_percentage: number
  total_score: number
  duration_seconds: number
  /** "connection" means that loading more words failed. The server doesn't know this reason. */
  reason: EndReason | 'connection'
}
