/** A word of the dictionary. One that the dictionary doesn't hold has no id. */
export interface Vocabulary {
  id?: number
  word: string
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
