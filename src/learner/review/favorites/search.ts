import { useState } from 'react'
import { useDebounced } from '@/ui/action'

/** What is typed, and what is asked for once the typing has rested. Each tab keeps its own. */
export function useSearch() {
  const [text, changeText] = useState('')
  return { text, changeText, debouncedText: useDebounced(text, 500) }
}

export type Search = ReturnType<typeof useSearch>
