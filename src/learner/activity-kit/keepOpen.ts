import { createContext, use, useEffect } from 'react'

export const SetKeptOpen = createContext<(isKeptOpen: boolean) => void>(() => {})

/**
 * Keeps the activity visible after its end while `isReading` is true. For dialogs with a text, which the completion
 * screen would otherwise remove.
 */
export function useKeepOpen(isReading: boolean) {
  const setKeptOpen = use(SetKeptOpen)
  useEffect(() => setKeptOpen(isReading), [isReading, setKeptOpen])
}
