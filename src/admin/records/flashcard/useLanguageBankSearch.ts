/*
 * Finds words or sentences for the text that the user types and passes a failed load on to the
 * caller as `failure`. The type and the trimmed text form one memoized object, which goes through
 * the delay and then selects the search function. The loaded items keep the type of their search,
 * so that the hook can tell whether they fit the type that is asked for now.
 */
import { useMemo, useState } from 'react'
import { useDebounced } from '@/ui/action'
import { useLoaded } from '@/ui/useLoaded'
import { fetchAdminSentences } from '../sentence/service'
import { fetchAdminVocabularies, searchAdminVocabularies } from '../vocabulary/service'
import { type BankItem, toSentenceItem, toWordItem } from './cards'
import type { FlashcardSetType } from './types'

/** Searches words and their translations. Matches in the word itself come before matches in its translation. */
async function searchWords(text: string): Promise<BankItem[]> {
  if (!text) return (await fetchAdminVocabularies({ per_page: 50 })).data.map(toWordItem)
  const [matches, { data: translationMatches }] = await Promise.all([
    searchAdminVocabularies(text, { word: text, per_page: 25 }),
    fetchAdminVocabularies({ word_vn: text, per_page: 25 }),
  ])
  // Merges by id: a word in both lists keeps its earlier place among `matches`. Ids 1, 2 and then
  // 2, 3 give 1, 2, 3.
  const wordsById = new Map([...matches, ...translationMatches].map((word) => [word.id, word]))
  return [...wordsById.values()].map(toWordItem)
}

const searchSentences = async (text: string): Promise<BankItem[]> =>
  (await fetchAdminSentences(text ? { search: text, limit: 25 } : { limit: 50 })).data.map(
    toSentenceItem,
  )

const searches = { vocabulary: searchWords, sentence: searchSentences }

/** Searches words or sentences half a second after the user has stopped typing. */
export function useLanguageBankSearch(type: FlashcardSetType) {
  const [enteredText, setEnteredText] = useState('')
  const text = enteredText.trim()
  // `useDebounced` needs the same object until the search changes.
  const query = useMemo(() => ({ type, text }), [type, text])
  const debouncedQuery = useDebounced(query, 500)
  const { data, loading, failure, reload } = useLoaded(debouncedQuery, async (search) => ({
    type: search.type,
    items: await searches[search.type](search.text),
  }))
  // Items of the previous type count as missing, so words never show up in a list of sentences.
  const items = data?.type === type ? data.items : undefined
  // Covers the half second before the new search starts. A failure ends the waiting.
  const isWaitingForNewType = !items && !failure
  return {
    text: enteredText,
    setText: setEnteredText,
    items: items ?? [],
    loading: loading || isWaitingForNewType,
    failure,
    reload,
  }
}
