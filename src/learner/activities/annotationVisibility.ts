import { useState } from 'react'

/**
 * Stores whether a sentence is shown with its IPA and its translation. Call this hook in the page, so that a
 * retry keeps the choice.
 */
export function useAnnotationVisibility({ isInitiallyVisible }: { isInitiallyVisible: boolean }) {
  const [isIpaVisible, setIpaVisible] = useState(isInitiallyVisible)
  const [isMeaningVisible, setMeaningVisible] = useState(isInitiallyVisible)
  return {
    isIpaVisible,
    isMeaningVisible,
    toggleIpa: () => setIpaVisible(!isIpaVisible),
    toggleMeaning: () => setMeaningVisible(!isMeaningVisible),
  }
}

export type AnnotationVisibility = ReturnType<typeof useAnnotationVisibility>
