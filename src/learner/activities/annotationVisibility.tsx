import { type ComponentType, useState } from 'react'

/**
 * Stores whether a sentence is shown with its IPA and its translation. Call this hook in a component that stays
 * mounted when the lesson starts again, so that a retry keeps the choice.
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

/** Stores the choice outside the lesson's page, so that the next lesson keeps it. */
export const withAnnotationVisibility = (
  LessonPage: ComponentType<{ annotationVisibility: AnnotationVisibility }>,
) =>
  function PageWithAnnotationVisibility() {
    const annotationVisibility = useAnnotationVisibility({ isInitiallyVisible: true })
    return <LessonPage annotationVisibility={annotationVisibility} />
  }
