/*
 * Turns a loaded set into cards that have one shape for words and sentences. The set's type picks
 * the list to read; items whose record was deleted are left out, and the others keep their order.
 * The front is in English and the back has its title in the learner's language, while a missing
 * English word or sentence becomes an empty string.
 */
import { formatIpa } from '@/learner/activity-kit/ipa'
import { type Phrase, englishPhrase, translationOrVietnamese } from '@/learner/activity-kit/phrase'
import type { FlashcardSet } from './service'

interface CardSide {
  title: Phrase
  /** English texts below the title, such as the pronunciation. */
  details: (string | null | undefined)[]
  /**
   * Set for words; sentence cards leave it out.
   */
  example?: Phrase
}

export interface Card {
  id: number
  /** The English text that the learner hears and repeats. */
  text: string
  audio?: string | null
  image?: string | null
  isFavorite: boolean
  front: CardSide
  back: CardSide
}

export function createCards(set: FlashcardSet): Card[] {
  if (set.type === 'sentence') {
    return (set.flashcard_sentences ?? []).flatMap(({ sentence }) => {
      // `flatMap` drops an empty array, so `[{}, { sentence }]` gives one card.
      if (!sentence) return []
      const { id, audio, image, ipa, is_favorite } = sentence
      const text = sentence.name ?? ''
      return {
        id,
        text,
        audio,
        image,
        isFavorite: Boolean(is_favorite),
        front: { title: englishPhrase(text), details: [formatIpa(ipa)] },
        back: {
          title: translationOrVietnamese(sentence.translations?.name, sentence.translate_vn),
          details: [text],
        },
      }
    })
  }
  // Reached for a null or missing type too, which counts as vocabulary.
  return (set.flashcard_vocabularies ?? []).flatMap(({ vocabulary }) => {
    if (!vocabulary) return []
    const { id, audio, image, is_favorite, translations } = vocabulary
    const word = vocabulary.word ?? ''
    const details = [formatIpa(vocabulary.ipa), vocabulary.word_type]
    return {
      id,
      text: word,
      audio,
      image,
      isFavorite: Boolean(is_favorite),
      front: { title: englishPhrase(word), details, example: englishPhrase(vocabulary.example) },
      back: {
        title: translationOrVietnamese(translations?.word, vocabulary.word_vn),
        details,
        example: translationOrVietnamese(translations?.example, vocabulary.example_vn),
      },
    }
  })
}
