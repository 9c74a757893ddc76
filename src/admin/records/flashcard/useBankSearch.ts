/*
 * Finds words or sentences for the text that the user types, and hands them out as `BankItem`
 * lists. The type and the trimmed text travel as one JSON text through the delay into the loader,
 * so equal searches are equal values in every render. Each result carries the type it was loaded
 * for, which lets the hook hold back results of the other type.
 */
import { useState } from 'react'
import { useDebounced } from '@/ui/action'
import { useLoaded } from '@/ui/useLoaded'
import { toastFailure } from '@/ui/toast'
import { fetchAdminSentences } from '../sentence/service'
import { fetchAdminVocabularies } from '../vocabulary/service'
import { type BankItem, toSentenceItem, toWordItem } from './cards'
import type { FlashcardSetType } from './types'

/** Searches words and their translations. Matching words come first. */
async function searchWords(text: string): Promise<BankItem[]> {
  if (!text) return (await fetchAdminVocabularies({ per_page: 50 })).data.map(toWordItem)
  const responses = await Promise.all([
    fetchAdminVocabularies({ word: text, per_page: 25 }),
    fetchAdminVocabularies({ word_vn: text, per_page: 25 }),
  ])
  // A word that matches both searches appears once. The `Map` keeps the position of its first
  // match, so matches in the word stay in front.
  const wordsById = new Map(responses.flatMap(({ data }) => data).map((word) => [word.id, word]))
  return [...wordsById.values()].map(toWordItem)
}

const searchSentences = async (text: string): Promise<BankItem[]> =>
  (await fetchAdminSentences(text ? { search: text, limit: 25 } : { limit: 50 })).data.map(
    toSentenceItem,
  )

const searches = {
  vocabulary: (text: string) =>
    searchWords(text).catch(toastFailure('Không thể tải danh sách từ vựng')),
  sentence: (text: string) =>
    searchSentences(text).catch(toastFailure('Không thể tải danh sách câu')),
}

/** Searches words or sentences half a second after the user has stopped typing. */
export function useBankSearch(type: FlashcardSetType) {
  const [text, setText] = useState('')
  const debouncedQuery = useDebounced(JSON.stringify({ type, text: text.trim() }), 500)
  const { data, loading, failure, reload } = useLoaded(debouncedQuery, async () => {
    const query = JSON.parse(debouncedQuery) as { type: FlashcardSetType; text: string }
    return { type: query.type, items: await searches[query.type](query.text) }
  })
  // After a switch of the type, `data` can still hold the previous results. The hook then returns
  // no items and reports loading until the new ones arrive or the load fails.
  const hasResultsOfOtherType = data?.type !== type
  return {
    text,
    setText,
    items: hasResultsOfOtherType ? [] : data.items,
    loading: loading || (hasResultsOfOtherType && !failure),
    reload,
  }
}
