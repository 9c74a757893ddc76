import { toArray } from '@/api/responses'
import type { Sentence } from '../sentence/types'
import type { Vocabulary } from '../vocabulary/types'
import type { AdminFlashcardSet, FlashcardSetType, InSet } from './types'

/** A word or a sentence that can be added to a set. */
export interface BankItem {
  id: number
  name: string
  translation?: string | null
  meaning?: string | null
}

export const toWordItem = ({ id, word, word_vn, meaning }: Vocabulary): BankItem => ({
  id,
  name: word,
  translation: word_vn,
  meaning,
})

export const toSentenceItem = ({ id, name, translate_vn }: Sentence): BankItem => ({
  id,
  name,
  translation: translate_vn,
})

/** A word or a sentence that was chosen for the set. */
export interface Card extends BankItem {
  /** The text that the user entered. */
  order: string
  context: string
  /** The card as the server sent it. The form sends all its fields back. */
  record?: object
}

export type Cards = Record<FlashcardSetType, Card[]>

const createCardMapper =
  <Item>(toItem: (record: Item) => BankItem) =>
  (record: InSet<Item>): Card => ({
    ...toItem(record),
    // An order that was left empty may be stored as 0, which the form doesn't accept.
    order: String(record.pivot?.order || ''),
    context: record.pivot?.context ?? '',
    record,
  })

export const toCards = (set?: AdminFlashcardSet): Cards => ({
  vocabulary: toArray(set?.vocabularies).map(createCardMapper(toWordItem)),
  sentence: toArray(set?.sentences).map(createCardMapper(toSentenceItem)),
})

const parseOrder = ({ order }: Card) => Number.parseInt(order, 10) || 0

export const sortCards = (cards: Card[]) => [...cards].sort((a, b) => parseOrder(a) - parseOrder(b))

/** Returns the cards as JSON text for a request. An empty order becomes null. */
export const stringifyCards = (cards: Card[]) =>
  JSON.stringify(
    cards.map(({ id, order, context, record }) => ({
      ...record,
      id,
      context,
      order: Number.parseInt(order, 10),
    })),
  )
