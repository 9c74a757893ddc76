import { createContext, use, useEffect } from 'react'

export const SetReading = createContext<(isReading: boolean) => void>(() => {})

/**
 * Keeps the activity visible after its end while `isReading` is true. For dialogs with a text, which the completion
 * screen would otherwise remove.
 */
export function useCompletionDelay(isReading: boolean) {
  const setReading = use(SetReading)
  useEffect(() => setReading(isReading), [isReading, setReading])
}
