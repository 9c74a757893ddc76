import { toArray } from '@/api/responses'
import type { Sentence } from '../sentence/types'
import type { Vocabulary } from '../vocabulary/types'
import type { AdminFlashcardSet, FlashcardSetType, InSet } from './types'

/** A word or a sentence. */
export interface BankItem {
  id: number
  name: string
  translation?: string | null
  meaning?: string | null
}

export const wordItem = ({ id, word, word_vn, meaning }: Vocabulary): BankItem => ({
  id,
  name: word,
  translation: word_vn,
  meaning,
})

export const sentenceItem = ({ id, name, translate_vn }: Sentence): BankItem => ({
  id,
  name,
  translation: translate_vn,
})

/** A word or a sentence that was chosen for the set. */
export interface Card extends BankItem {
  /** As it was typed. */
  order: string
  context: string
  /** Its record as the set came with it, which goes back whole. */
  record?: object
}

export type Cards = Record<FlashcardSetType, Card[]>

const cardOf =
  <Item>(toItem: (record: Item) => BankItem) =>
  (record: InSet<Item>): Card => ({
    ...toItem(record),
    // A place that was once emptied may be stored as 0, which the form would refuse.
    order: String(record.pivot?.order || ''),
    context: record.pivot?.context ?? '',
    record,
  })

export const cardsOf = (set?: AdminFlashcardSet): Cards => ({
  vocabulary: toArray(set?.vocabularies).map(cardOf(wordItem)),
  sentence: toArray(set?.sentences).map(cardOf(sentenceItem)),
})

const orderOf = ({ order }: Card) => Number.parseInt(order, 10) || 0

export const inOrder = (cards: Card[]) => [...cards].sort((a, b) => orderOf(a) - orderOf(b))

/** The cards as the set's form sends them; an emptied order travels as null. */
export const cardsText = (cards: Card[]) =>
  JSON.stringify(
    cards.map(({ id, order, context, record }) => ({
      ...record,
      id,
      context,
      order: Number.parseInt(order, 10),
    })),
  )
