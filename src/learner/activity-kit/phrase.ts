/** A text with its language, which gives it the right voice; without one it is in the interface's. */
export interface Phrase {
  text: string
  lang?: 'en' | 'vi'
}

type Text = string | null | undefined

/** What is learned. */
export const english = (text: Text): Phrase => ({ text: text ?? '', lang: 'en' })

/** What it means: in the learner's language where the server knows it, else in Vietnamese. */
export const meaningOf = (translated: Text, vietnamese: Text): Phrase =>
  translated ? { text: translated } : { text: vietnamese ?? '', lang: 'vi' }
