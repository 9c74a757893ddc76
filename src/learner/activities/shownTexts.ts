import { useState } from 'react'

/** Remembers which texts are shown with a sentence. Call this hook in the page, so that a retry keeps the choice. */
export function useShownTexts(areVisible: boolean) {
  const [isIpaVisible, setIpaVisible] = useState(areVisible)
  const [isMeaningVisible, setMeaningVisible] = useState(areVisible)
  return {
    isIpaVisible,
    isMeaningVisible,
    toggleIpa: () => setIpaVisible(!isIpaVisible),
    toggleMeaning: () => setMeaningVisible(!isMeaningVisible),
  }
}

export type ShownTexts = ReturnType<typeof useShownTexts>
