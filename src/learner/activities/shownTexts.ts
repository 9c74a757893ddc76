import { useState } from 'react'

/** Which texts stand beside a sentence. Pages hold them, so that they outlast a retry. */
export function useShownTexts(areShown: boolean) {
  const [ipa, setIpa] = useState(areShown)
  const [meaning, setMeaning] = useState(areShown)
  return {
    ipa,
    meaning,
    toggleIpa: () => setIpa(!ipa),
    toggleMeaning: () => setMeaning(!meaning),
  }
}

export type ShownTexts = ReturnType<typeof useShownTexts>
