/*
 * Edits, imports and generates flashcard sets, all of which save their cards through
 * `replaceCards`; the set must be in its table first, because its id goes into the cards. Words
 * and sentences have separate card tables, and a kind picks between them. Progress goes the other
 * way: from a set to the ids of its words or sentences, and from those to the learners' reviews.
 * Endpoints on the learners' router call `checkAdmin` themselves.
 */
import { users } from '../accounts/accounts'
import { courseTables } from '../courses/courses'
import { chosenLesson, findLessonIdOf, matchesLesson } from '../courses/lessonContent'
import {
  type Feature,
  type Context,
  readBody,
  checkAdmin,
  readRequiredTexts,
  signedInUser,
  rowFromPath,
} from '../http'
import { entryList, optionalText, requiredText } from '../importedEntries'
import { markAsGenerated } from '../language/generated'
import { type ItemKind, reviews } from '../language/reviews'
import { sentences } from '../language/sentences'
import { findLevel, findOrAddVocabulary, vocabularies } from '../language/vocabulary'
import { readTextFields } from '../language/vocabularyTools'
import { addResource } from '../resource'
import { readJsonArray } from '../spreadsheets'
import type { Row, Store, Table } from '../store'
import {
  listCards,
  flashcardSets,
  newFlashcardSet,
  sentenceCards,
  vocabularyCards,
} from './flashcards'

/** A card in a request from the form. */
interface SentCard {
  /**
   * The id of the word or sentence, not of the card row.
   */
  id: number
  order?: number | null
  context?: string
}

/** A flashcard set in an import file. */
const setFields = {
  name: requiredText,
  description: optionalText,
  level: optionalText,
  vocabularies: entryList({ word: requiredText, context: optionalText }),
}

/**
 * The common shape of both card tables. A row has `vocabulary_id` or `sentence_id` depending on
 * its table, so both are optional here.
 */
interface AnyCard extends Row {
  flashcard_id: number
  order: number
  context: string
  vocabulary_id?: number
  sentence_id?: number
}

const cardTable = (store: Store, kind: ItemKind): Table<AnyCard> =>
  kind === 'vocabulary' ? vocabularyCards(store) : sentenceCards(store)

/** Returns the ids of the words or sentences in a set. */
const getItemIds = (store: Store, setId: number, kind: ItemKind) =>
  new Set(
    cardTable(store, kind)
      .filter((card) => card.flashcard_id === setId)
      .map((card) => card[`${kind}_id`]!),
  )

/**
 * Swaps the set's cards of one kind for the sent ones and leaves the other kind alone. An empty
 * list just clears them.
 */
function replaceCards(store: Store, setId: number, kind: ItemKind, sentCards: SentCard[]) {
  const items = kind === 'vocabulary' ? vocabularies(store) : sentences(store)
  const cards = cardTable(store, kind)
  cards.removeWhere((card) => card.flashcard_id === setId)
  // Found before the loop, so that a card without an order can't take a number that a later card
  // brings along. Orders 3, null and 1 give 3 here, and the null card becomes 4. The 0 keeps an
  // empty list from giving -Infinity.
  let lastOrder = Math.max(0, ...sentCards.map(({ order }) => order ?? 0))
  const addedIds = new Set<number>()
  // Ids without a stored word or sentence are dropped silently. Of two equal ids, the first one's
  // order and context count.
  for (const { id: itemId, order, context } of sentCards) {
    // An imported file can contain the same word twice.
    if (!items.get(itemId) || addedIds.has(itemId)) continue
    addedIds.add(itemId)
    if (!order) lastOrder += 1
    cards.insert({
      flashcard_id: setId,
      [`${kind}_id`]: itemId,
      order: order || lastOrder,
      context: context ?? '',
    })
  }
}

/** Endpoints for administrators to edit, import and generate flashcard sets, and to see the learners' progress. */
export const adminFlashcards: Feature = {
  name: 'admin-flashcards',

  routes({ admin, learner }, store) {
    const sets = flashcardSets(store)

    addResource(admin, '/flashcards', sets, {
      search: ['name', 'description'],
      filters: ['type', 'is_active'],
      where: (set, { lesson_id }) => matchesLesson(store, 'flashcard', set, lesson_id),
      required: ['name'],
      numbers: ['lesson_id', 'order'],
      switches: ['is_active'],
      json: ['translations', 'vocabularies', 'sentences'],
      defaults: () => newFlashcardSet({}),
      deriveFields: (set) => chosenLesson(store, 'flashcard', set),
      saveSeparately: {
        vocabularies: ({ id }, sent) => replaceCards(store, id, 'vocabulary', sent as SentCard[]),
        sentences: ({ id }, sent) => replaceCards(store, id, 'sentence', sent as SentCard[]),
      },
      toResponse(set, c) {
        const lesson_id = findLessonIdOf(store, 'flashcard', set)
        const response = {
          ...set,
          lesson_id,
          lesson: courseTables(store).lessons.get(lesson_id ?? 0) ?? null,
          vocabulary_count: getItemIds(store, set.id, 'vocabulary').size,
          sentence_count: getItemIds(store, set.id, 'sentence').size,
        }
        // Lists carry just the counts; the cards are loaded for a single set.
        if (!c.req.param('id')) return response
        const cards = listCards(store, set.id, signedInUser(c))
        // Order and context go under `pivot`, so they can't overwrite fields of the word or
        // sentence itself.
        const pivotFields = ({ order, context }: { order: number; context: string }) => ({
          pivot: { order, context },
        })
        return {
          ...response,
          ...cards,
          vocabularies: cards.flashcard_vocabularies.map((card) => ({
            ...card.vocabulary,
            ...pivotFields(card),
          })),
          sentences: cards.flashcard_sentences.map((card) => ({
            ...card.sentence,
            ...pivotFields(card),
          })),
        }
      },
    })

    learner.post('/flashcards/import/json', async (c) => {
      checkAdmin(c)
      const sent = await readJsonArray((await readBody(c)).file, setFields)
      for (const { name, description = '', level, vocabularies: words } of sent) {
        const { id } = sets.insert(newFlashcardSet({ name, description }))
        const level_id = findLevel(store, level)?.id ?? null
        // An entry's place in the file is its order. `replaceCards` drops a repeated word without
        // renumbering, so the words a, b, a, c end up with orders 1, 2 and 4.
        const cards = words.map((entry, i) => {
          const { id: wordId } = findOrAddVocabulary(store, entry.word, {
            ...readTextFields(entry),
            level_id,
          })
          return { id: wordId, order: i + 1, context: entry.context }
        })
        replaceCards(store, id, 'vocabulary', cards)
      }
      return c.json({ imported_count: sent.length })
    })

    admin.post('/:provider{chatgpt|gemini}/generate-flashcards', async (c) => {
      const body = await readBody(c)
      // A prompt with the lines Pets, Cats and Dogs gives a name made from Pets and a description
      // of the other two lines.
      const [name, ...description] = readRequiredTexts(body, 'prompt').prompt.split('\n')
      const level = findLevel(store, body.level)
      // Takes stored words, those of the chosen level first. The sort is stable, so others follow
      // in table order and fill up the count: with a count of 3 and two words of the level, one
      // other word is added. A count that is missing, 0 or not a number means 10.
      const words = vocabularies(store)
        .all()
        .toSorted((a, b) => Number(b.level_id === level?.id) - Number(a.level_id === level?.id))
        .slice(0, Number(body.count) || 10)
      const set = sets.insert(
        newFlashcardSet({
          name: markAsGenerated(name!),
          description: description.join('\n'),
          lesson_id: Number(body.lesson_id) || null,
          is_active: body.is_active !== false,
        }),
      )
      replaceCards(
        store,
        set.id,
        'vocabulary',
        words.map(({ id }, i) => ({ id, order: i + 1 })),
      )
      return c.json({ data: { success: true, flashcard: set } })
    })

    /** Returns the reviews of all learners for the words or sentences of a set. */
    function findReviewsOfSet(c: Context) {
      // Both callers are on the learners' router, so the check happens here, before the set is
      // looked up.
      checkAdmin(c)
      const set = rowFromPath(c, sets)
      const ids = getItemIds(store, set.id, set.type)
      const table = reviews(store, set.type)
      // A review points at a word or sentence through `of`, not at a set, so a word in two sets
      // shows the same reviews in both.
      return { kind: set.type, table, rows: table.filter(({ of }) => ids.has(of)) }
    }

    learner.get('/flashcards/:id/progress', (c) => {
      const { kind, rows } = findReviewsOfSet(c)
      // Reviews whose user no longer exists are left out by returning an empty list for them.
      const data = rows.flatMap(
        ({ id, user_id, of, familiarity_level, review_count, mastered, reviewed_at }) => {
          const user = users(store).get(user_id)
          if (!user) return []
          // False for a set of sentences, which makes `vocabulary` null below, as does a missing
          // word.
          const word = kind === 'vocabulary' && vocabularies(store).get(of)
          return {
            id,
            user: { id: user_id, name: user.name, email: user.email },
            vocabulary: word ? { word: word.word, meaning: word.word_vn } : null,
            familiarity_level,
            review_count,
            // A word or sentence that isn't mastered can be reviewed at any time.
            next_review_at: mastered ? null : reviewed_at,
          }
        },
      )
      return c.json({ data })
    })

    learner.post('/flashcard-progress/:id/reset', async (c) => {
      const { table, rows } = findReviewsOfSet(c)
      const { user_id } = await readBody(c)
      // This deletes the review itself, so the progress is also gone in other sets with the same
      // word or sentence.
      for (const row of rows) if (row.user_id === user_id) table.remove(row.id)
      return c.json({ message: 'Đã đặt lại tiến độ' })
    })
  },
}
