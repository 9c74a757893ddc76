/*
 * Runs a typing game whose words are drawn and shuffled once, at the start, and stored with the
 * game as ids and types. The start and the fetch request share one helper that hands out the next
 * words and advances `given`, so neither repeats a word. Texts and translations are looked up only
 * on delivery. Ending a game sets `ended_at`, after which the fetch request passes over it.
 */
import type { User } from '../accounts/records'
import { type Feature, readBody, idFromPath, notFound, signedInUser } from '../http'
import { sentences, sentenceForLearner } from '../language/sentences'
import { vocabularyForLearner, vocabularies } from '../language/vocabulary'
import type { Row, Store, Table } from '../store'

interface TypingWord {
  id: number
  type: 'vocabulary' | 'sentence'
}

interface TypingGame extends Row {
  user_id: number
  /** All words of the game, in the order in which the learner gets them. */
  words: TypingWord[]
  /**
   * How many words were handed out, and so the index of the next one in `words`.
   */
  given: number
  ended_at: string | null
  result?: unknown
}

const games = (store: Store): Table<TypingGame> => store.table('typing_games')
/**
 * With 25 words, the learner gets batches of 10, 10 and 5, then an empty one.
 */
const batchSize = 10

/**
 * Draws one random key for each item before sorting, because a comparison that is random itself
 * would contradict itself between calls. The given array stays unchanged.
 */
function shuffle<T>(items: T[]): T[] {
  return items
    .map((item) => ({ item, place: Math.random() }))
    .toSorted((a, b) => a.place - b.place)
    .map(({ item }) => item)
}

/**
 * "words" leaves out the sentences and "sentences" the vocabulary. Any other value, even a missing
 * one, gives both.
 */
function shuffledWords(store: Store, content: unknown): TypingWord[] {
  const words: TypingWord[] = []
  if (content !== 'sentences') {
    for (const { id } of vocabularies(store).all()) words.push({ id, type: 'vocabulary' })
  }
  if (content !== 'words') {
    const active = sentences(store).filter(({ is_active }) => is_active)
    for (const { id } of active) words.push({ id, type: 'sentence' })
  }
  return shuffle(words)
}

/**
 * A word that can't be found gets an empty text instead of being dropped, so that a batch is empty
 * only when no words are left.
 */
function toResponse(store: Store, { id, type }: TypingWord, user: User) {
  if (type === 'vocabulary') {
    const word = vocabularyForLearner(store, id, user)
    const translation = { word: word?.translations?.word ?? word?.word_vn }
    return { id, type, text: word?.word ?? '', points: 10, translation }
  }
  const sentence = sentenceForLearner(store, id, user)
  const translation = { name: sentence?.translations?.name ?? sentence?.translate_vn }
  return { id, type, text: sentence?.name ?? '', points: 30, translation }
}

/** Endpoints of the typing game. The client requests the words in batches. */
export const typingGame: Feature = {
  name: 'typing-game',

  routes({ learner }, store) {
    function takeNextBatch(game: TypingGame, user: User) {
      const words = game.words.slice(game.given, game.given + batchSize)
      // Adds the number of words really taken, not `batchSize`: from 20 of 25 words, `given` goes
      // to 25 and then stays there.
      games(store).update(game.id, { given: game.given + words.length })
      return words.map((word) => toResponse(store, word, user))
    }

    learner.post('/mini-games/typeinfinity/start', async (c) => {
      const settings = await readBody(c)
      const user = signedInUser(c)
      const game = games(store).insert({
        user_id: user.id,
        words: shuffledWords(store, settings.content_type),
        given: 0,
        ended_at: null,
      })
      const data = {
        game_id: game.id,
        words_batch: takeNextBatch(game, user),
        current_word_index: 0,
        settings,
        score: 0,
        words_completed: 0,
      }
      return c.json({ success: true, data })
    })

    // The request contains no id of a game, so continue the learner's latest game.
    learner.get('/mini-games/fetch-words-batch', (c) => {
      const user = signedInUser(c)
      const game = games(store)
        .filter(({ user_id, ended_at }) => user_id === user.id && !ended_at)
        .at(-1)
      if (!game) throw notFound()
      const words_batch = takeNextBatch(game, user)
      // A game of exactly 10 words is used up by its start request, but only the next fetch
      // reports the end.
      const ended = words_batch.length === 0
      return c.json({
        success: true,
        data: { words_batch, game_ended: ended, ...(ended && { reason: 'no_more_words' }) },
      })
    })

    learner.post('/mini-games/:id/end', async (c) => {
      const game = games(store).get(idFromPath(c))
      // An unknown id gives undefined here, so a missing game and another learner's game get the
      // same answer.
      if (game?.user_id !== signedInUser(c).id) throw notFound()
      games(store).update(game.id, {
        ended_at: new Date().toISOString(),
        result: await readBody(c),
      })
      return c.json({ success: true })
    })
  },
}
