import { useState } from 'react'
import { useDebounced } from '@/ui/action'

/** Keeps the typed text, and the text to search for after a pause in typing. */
export function useSearch() {
  const [text, changeText] = useState('')
  return { text, changeText, debouncedText: useDebounced(text, 500) }
}

export type Search = ReturnType<typeof useSearch>
