import { users } from '../accounts/accounts'
import { courseTables } from '../courses/courses'
import {
  type Feature,
  type Request,
  readBody,
  checkAdmin,
  idFromPath,
  invalidFields,
  notFound,
  requiredTexts,
  signedInUser,
} from '../http'
import { written } from '../language/made'
import { type BankKind, reviews } from '../language/reviews'
import { sentences } from '../language/sentences'
import { levelCalled, newVocabulary, spelling, vocabularies } from '../language/vocabulary'
import { textsOf } from '../language/vocabularyTools'
import { resource } from '../resource'
import { readJsonArray } from '../spreadsheets'
import type { Row, Store } from '../store'
import { cardsOf, flashcardSets, lessonIdOf, newSet } from './flashcards'

/** A card as the form sends it. */
interface SentCard {
  id: number
  order?: number | null
  context?: string
}

/** A set as the import file has it. */
interface SentSet {
  name?: string
  description?: string
  level?: string
  vocabularies?: { word: string; context?: string }[]
}

interface AnyCard extends Row {
  flashcard_id: number
  order: number
  context: string
  vocabulary_id?: number
  sentence_id?: number
}

/** Both kinds of cards alike. */
function deckOf(store: Store, flashcard_id: number, kind: BankKind) {
  const bank = kind === 'vocabulary' ? vocabularies(store) : sentences(store)
  const table = store.table<AnyCard>(
    kind === 'vocabulary' ? 'flashcard_vocabularies' : 'flashcard_sentences',
  )
  const isIn = (card: AnyCard) => card.flashcard_id === flashcard_id
  return {
    /** The words or sentences in it. */
    ids: () => new Set(table.filter(isIn).map((card) => card[`${kind}_id`]!)),
    keep(sent: SentCard[]) {
      table.removeWhere(isIn)
      let last = Math.max(0, ...sent.map(({ order }) => order ?? 0))
      for (const { id, order, context } of sent) {
        if (!bank.get(id)) continue
        table.insert({
          flashcard_id,
          [`${kind}_id`]: id,
          order: order || (last += 1),
          context: context ?? '',
        })
      }
    },
  }
}

/** What administrators do to the decks, and what they learn from them. */
export const adminFlashcards: Feature = {
  name: 'admin-flashcards',

  routes({ admin, learner }, store) {
    const sets = flashcardSets(store)

    resource(admin, '/flashcards', sets, {
      search: ['name', 'description'],
      filters: ['type', 'is_active'],
      where: (set, { lesson_id }) => !lesson_id || lessonIdOf(store, set) === Number(lesson_id),
      required: ['name'],
      numbers: ['lesson_id', 'order'],
      switches: ['is_active'],
      json: ['translations', 'vocabularies', 'sentences'],
      defaults: () => newSet({}),
      saveSeparately: {
        vocabularies: ({ id }, sent) => deckOf(store, id, 'vocabulary').keep(sent as SentCard[]),
        sentences: ({ id }, sent) => deckOf(store, id, 'sentence').keep(sent as SentCard[]),
      },
      toResponse(set, c) {
        const lesson_id = lessonIdOf(store, set)
        const shown = {
          ...set,
          lesson_id,
          lesson: courseTables(store).lessons.get(lesson_id ?? 0) ?? null,
          vocabulary_count: deckOf(store, set.id, 'vocabulary').ids().size,
          sentence_count: deckOf(store, set.id, 'sentence').ids().size,
        }
        if (!c.req.param('id')) return shown
        const cards = cardsOf(store, set.id, signedInUser(c))
        const pivot = ({ order, context }: { order: number; context: string }) => ({
          pivot: { order, context },
        })
        return {
          ...shown,
          ...cards,
          vocabularies: cards.flashcard_vocabularies.map((card) => ({
            ...card.vocabulary,
            ...pivot(card),
          })),
          sentences: cards.flashcard_sentences.map((card) => ({
            ...card.sentence,
            ...pivot(card),
          })),
        }
      },
    })

    learner.post('/flashcards/import/json', async (c) => {
      checkAdmin(c)
      const sent = (await readJsonArray((await readBody(c)).file)) as SentSet[]
      // Nothing is written unless the whole file can be.
      for (const [i, { name, vocabularies: words = [] }] of sent.entries()) {
        if (!name) throw invalidFields({ file: [`Bộ thẻ thứ ${i + 1} không có name`] })
        if (!Array.isArray(words) || !words.every((entry) => entry?.word)) {
          throw invalidFields({
            file: [`Trường vocabularies của bộ thẻ thứ ${i + 1} không hợp lệ`],
          })
        }
      }
      for (const { name, description = '', level, vocabularies: words = [] } of sent) {
        const { id } = sets.insert(newSet({ name, description }))
        const level_id = levelCalled(store, level)?.id ?? null
        const cards = words.map((entry, i) => {
          const known = vocabularies(store).find(
            ({ word }) => spelling(word) === spelling(entry.word),
          )
          const word =
            known ?? vocabularies(store).insert(newVocabulary({ ...textsOf(entry), level_id }))
          return { id: word.id, order: i + 1, context: entry.context }
        })
        deckOf(store, id, 'vocabulary').keep(cards)
      }
      return c.json({ imported_count: sent.length })
    })

    admin.post('/:provider{chatgpt|gemini}/generate-flashcards', async (c) => {
      const body = await readBody(c)
      const [name, ...description] = requiredTexts(body, 'prompt').prompt.split('\n')
      const level = levelCalled(store, body.level)
      const words = vocabularies(store)
        .all()
        .toSorted((a, b) => Number(b.level_id === level?.id) - Number(a.level_id === level?.id))
        .slice(0, Number(body.count) || 10)
      const set = sets.insert(
        newSet({
          name: written(name!),
          description: description.join('\n'),
          lesson_id: Number(body.lesson_id) || null,
          is_active: body.is_active !== false,
        }),
      )
      deckOf(store, set.id, 'vocabulary').keep(words.map(({ id }, i) => ({ id, order: i + 1 })))
      return c.json({ data: { success: true, flashcard: set } })
    })

    /** What all learners have reviewed of a set. */
    function reviewsOf(c: Request) {
      checkAdmin(c)
      const set = sets.get(idFromPath(c))
      if (!set) throw notFound()
      const ids = deckOf(store, set.id, set.type).ids()
      const table = reviews(store, set.type)
      return { kind: set.type, table, rows: table.filter(({ of }) => ids.has(of)) }
    }

    learner.get('/flashcards/:id/progress', (c) => {
      const { kind, rows } = reviewsOf(c)
      const data = rows.flatMap(
        ({ id, user_id, of, familiarity_level, review_count, mastered, reviewed_at }) => {
          const user = users(store).get(user_id)
          if (!user) return []
          const word = kind === 'vocabulary' && vocabularies(store).get(of)
          return {
            id,
            user: { id: user_id, name: user.name, email: user.email },
            vocabulary: word ? { word: word.word, meaning: word.word_vn } : null,
            familiarity_level,
            review_count,
            // Whatever isn't remembered for good may come at any time.
            next_review_at: mastered ? null : reviewed_at,
          }
        },
      )
      return c.json({ data })
    })

    learner.post('/flashcard-progress/:id/reset', async (c) => {
      const { table, rows } = reviewsOf(c)
      const { user_id } = await readBody(c)
      for (const row of rows) if (row.user_id === user_id) table.remove(row.id)
      return c.json({ message: 'Đã đặt lại tiến độ' })
    })
  },
}
