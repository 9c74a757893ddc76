import { useState } from 'react'
import { useDebounced } from '@/ui/action'

/** Holds the text of a search box. `debouncedText` changes only after a pause in typing, so use it for requests. */
export function useSearch() {
  const [text, changeText] = useState('')
  return { text, changeText, debouncedText: useDebounced(text, 500) }
}

export type Search = ReturnType<typeof useSearch>
