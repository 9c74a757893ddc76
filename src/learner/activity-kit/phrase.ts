/** A text for which screen readers need the language. Without `lang`, the text is in the interface's language. */
export interface Phrase {
  text: string
  lang?: 'en' | 'vi'
}

type Text = string | null | undefined

export const englishPhrase = (text: Text): Phrase => ({ text: text ?? '', lang: 'en' })

export const vietnamesePhrase = (text: Text): Phrase => ({ text: text ?? '', lang: 'vi' })

/** Returns the translation into the learner's language, or the Vietnamese text if there is no translation. */
export const translationOrVietnamese = (translated: Text, vietnamese: Text): Phrase =>
  translated ? { text: translated } : vietnamesePhrase(vietnamese)
