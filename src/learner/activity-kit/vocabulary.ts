/** A word of the dictionary. One that the dictionary doesn't hold has no id. */
export interface Vocabulary {
  id?: number | null
  word?: string | null
  /** Stored path of its recording. */
  audio?: string | null
  ipa?: string | null
  word_type?: string | null
  word_vn?: string | null
  image?: string | null
  definition?: string | null
  definition_vn?: string | null
  example?: string | null
  example_vn?: string | null
}

/** A word as decks, reviews and favorites have it, with its translations into the learner's language. */
export interface StudiedVocabulary extends Vocabulary {
  id: number
  is_favorite?: boolean | null
  translations?: {
    word?: string | null
    definition?: string | null
    example?: string | null
  } | null
}

/** A sentence in the same way. */
export interface StudiedSentence {
  id: number
  name?: string | null
  translate_vn?: string | null
  ipa?: string | null
  /** Stored paths. */
  image?: string | null
  audio?: string | null
  is_favorite?: boolean | null
  translations?: { name?: string | null } | null
}
