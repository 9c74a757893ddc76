/** A word with its explanations. The `id` is missing if the dictionary doesn't contain the word. */
export interface Vocabulary {
  id?: number | null
  word?: string | null
  /** Path of the recording in the file storage. */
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

/** A word to study, with its translations into the learner's language. */
export interface StudiedVocabulary extends Vocabulary {
  id: number
  is_favorite?: boolean | null
  translations?: {
    word?: string | null
    definition?: string | null
    example?: string | null
  } | null
}

/** A sentence to study, with its translation into the learner's language. */
export interface StudiedSentence {
  id: number
  name?: string | null
  translate_vn?: string | null
  ipa?: string | null
  /** The image and the audio are paths in the file storage. */
  image?: string | null
  audio?: string | null
  is_favorite?: boolean | null
  translations?: { name?: string | null } | null
}
