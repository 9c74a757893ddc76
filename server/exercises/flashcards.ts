/*
 * Stores flashcard sets with their cards and serves a set to learners. Cards with words and cards
 * with sentences are kept in two tables, both pointing to the set through `flashcard_id`.
 * `listCards` reads both tables and attaches the word or sentence as the given user should see it,
 * and the route merges the result into the set. The seed creates one set for each topic from words
 * and sentences already in the store.
 */
import type { User } from '../accounts/records'
import { findLessonIdForLearner } from '../courses/courses'
import { type Feature, activeRowFromPath, signedInUser } from '../http'
import { sentences, sentenceForLearner } from '../language/sentences'
import { vocabularyForLearner, vocabularies } from '../language/vocabulary'
import { sortByOrder } from '../lists'
import { topics } from '../seed/curriculum'
import type { Row, Store, Table } from '../store'
import { type Translations, translationFor } from '../translations'

export interface FlashcardSet extends Row {
  name: string
  description: string
  /** Whether the cards contain words or sentences. */
  type: 'vocabulary' | 'sentence'
  lesson_id: number | null
  thumbnail: string | null
  order: number
  is_active: boolean
  translations: Translations<{ name: string; description?: string }>
  created_at: string
}

/**
 * Given fields win over the defaults because they are spread last. `created_at` is worked out anew
 * on each call.
 */
export const newFlashcardSet = (fields: Partial<FlashcardSet>) => ({
  name: '',
  description: '',
  type: 'vocabulary' as const,
  lesson_id: null,
  thumbnail: null,
  order: 0,
  is_active: true,
  translations: {},
  created_at: new Date().toISOString(),
  ...fields,
})

/**
 * Fields shared by both kinds of card. `context` belongs to the card, so the same word can have a
 * different context in another set.
 */
interface Card extends Row {
  flashcard_id: number
  order: number
  context: string
}
/**
 * Each kind has its own id column, so it is clear from the table whether a card refers to a word
 * or a sentence.
 */
export type VocabularyCard = Card & { vocabulary_id: number }
export type SentenceCard = Card & { sentence_id: number }

/**
 * The table named "flashcards" contains the sets; the cards are in the two tables below.
 */
export const flashcardSets = (store: Store): Table<FlashcardSet> => store.table('flashcards')
export const vocabularyCards = (store: Store): Table<VocabularyCard> =>
  store.table('flashcard_vocabularies')
export const sentenceCards = (store: Store): Table<SentenceCard> =>
  store.table('flashcard_sentences')

/** Returns the cards of a set in order, each with its word or sentence. */
export const listCards = (store: Store, setId: number, user: User) => {
  // Takes the common `Card` type so that it can filter both tables.
  const isInSet = (card: Card) => card.flashcard_id === setId // the API calls a set "flashcard"
  // Both lists are returned whatever the set's `type` is. A set without cards of one kind has an
  // empty list there, so callers need no check for a missing field.
  return {
    flashcard_vocabularies: sortByOrder(vocabularyCards(store).filter(isInSet)).map((card) => ({
      ...card,
      vocabulary: vocabularyForLearner(store, card.vocabulary_id, user),
    })),
    flashcard_sentences: sortByOrder(sentenceCards(store).filter(isInSet)).map((card) => ({
      ...card,
      sentence: sentenceForLearner(store, card.sentence_id, user),
    })),
  }
}

export const flashcards: Feature = {
  name: 'flashcards',

  // The words and sentences must be seeded first, or the sets are created without cards.
  seed(store) {
    for (const [i, topic] of topics.entries()) {
      const id = i + 1
      // The types alternate: topic 1 (i = 0) gets words, topic 2 gets sentences, topic 3 words
      // again.
      const type = i % 2 ? 'sentence' : 'vocabulary'
      flashcardSets(store).insert({
        id,
        name: topic.name,
        description: '',
        type,
        lesson_id: null,
        thumbnail: null,
        order: id,
        is_active: true,
        translations: { vi: { name: topic.vi } },
        created_at: new Date().toISOString(),
      })
      // Set ids equal topic ids here, so the set's id can be compared with `topic_id`. Words and
      // sentences both have that field, which lets one function filter either.
      const isInTopic = ({ topic_id }: { topic_id: number | null }) => topic_id === id
      if (type === 'vocabulary') {
        // `entries()` runs on the filtered list, so the orders are 1, 2, 3 without gaps even if
        // the topic's words are spread over the table.
        for (const [j, word] of vocabularies(store).filter(isInTopic).entries()) {
          const card = { flashcard_id: id, order: j + 1, context: '' }
          vocabularyCards(store).insert({ ...card, vocabulary_id: word.id })
        }
      } else {
        for (const [j, sentence] of sentences(store).filter(isInTopic).entries()) {
          const card = { flashcard_id: id, order: j + 1, context: '' }
          sentenceCards(store).insert({ ...card, sentence_id: sentence.id })
        }
      }
    }
  },

  routes({ learner }, store) {
    // A card depends on two rows: its set and its word or sentence. Each relation is declared with
    // the column that refers to the owner, and a new kind of card needs both.
    flashcardSets(store).owns(vocabularyCards(store), 'flashcard_id')
    flashcardSets(store).owns(sentenceCards(store), 'flashcard_id')
    vocabularies(store).owns(vocabularyCards(store), 'vocabulary_id')
    sentences(store).owns(sentenceCards(store), 'sentence_id')

    learner.get('/flashcards/:id', (c) => {
      const set = activeRowFromPath(c, flashcardSets(store))
      const user = signedInUser(c)
      // The spread of `set` comes first, so the translation and lesson id prepared for this user
      // replace the stored values.
      const data = {
        ...set,
        translations: translationFor(user, set.translations),
        lesson_id: findLessonIdForLearner(store, user, 'flashcard', set),
        ...listCards(store, set.id, user),
      }
      return c.json({ data })
    })
  },
}
