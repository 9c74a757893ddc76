import { useState } from 'react'
import { useDebounced } from '@/ui/action'
import { useLoaded } from '@/ui/useLoaded'
import { toastFailure } from '@/ui/toast'
import { fetchAdminSentences } from '../sentence/service'
import { fetchAdminVocabularies } from '../vocabulary/service'
import { type BankItem, sentenceItem, wordItem } from './cards'
import type { FlashcardSetType } from './types'

/** Words that match come before those whose translation does. */
async function searchWords(text: string): Promise<BankItem[]> {
  if (!text) return (await fetchAdminVocabularies({ per_page: 50 })).data.map(wordItem)
  const answers = await Promise.all([
    fetchAdminVocabularies({ word: text, per_page: 25 }),
    fetchAdminVocabularies({ word_vn: text, per_page: 25 }),
  ])
  const found = new Map(answers.flatMap(({ data }) => data).map((word) => [word.id, word]))
  return [...found.values()].map(wordItem)
}

const searchSentences = async (text: string): Promise<BankItem[]> =>
  (await fetchAdminSentences(text ? { search: text, limit: 25 } : { limit: 50 })).data.map(
    sentenceItem,
  )

const searches = {
  vocabulary: (text: string) =>
    searchWords(text).catch(toastFailure('Không thể tải danh sách từ vựng')),
  sentence: (text: string) =>
    searchSentences(text).catch(toastFailure('Không thể tải danh sách câu')),
}

/** Searches the words or the sentences once nothing has been typed for a moment. */
export function useBankSearch(type: FlashcardSetType) {
  const [text, setText] = useState('')
  const asked = useDebounced(JSON.stringify({ type, text: text.trim() }), 500)
  const { data, loading, failure, reload } = useLoaded(asked, async () => {
    const query = JSON.parse(asked) as { type: FlashcardSetType; text: string }
    return { type: query.type, items: await searches[query.type](query.text) }
  })
  const isOther = data?.type !== type
  return {
    text,
    setText,
    items: isOther ? [] : data.items,
    loading: loading || (isOther && !failure),
    reload,
  }
}
