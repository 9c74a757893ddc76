import { useEffect } from 'react'
import { useStableCallback } from '@/ui/action'

/** While `isAsking`, closing or reloading the page asks for confirmation. `onAsk` runs before the question. */
export function useLeavingQuestion(
  isEnabled: boolean,
  question: string,
  onBeforeQuestion: () => void = () => {},
) {
  const askToLeave = useStableCallback((event: BeforeUnloadEvent) => {
    onBeforeQuestion()
    event.preventDefault()
    // Older browsers ask only for a text, though most show their own.
    event.returnValue = question
  })
  useEffect(() => {
    if (!isEnabled) return
    window.addEventListener('beforeunload', askToLeave)
    return () => window.removeEventListener('beforeunload', askToLeave)
  }, [isEnabled, askToLeave])
}
