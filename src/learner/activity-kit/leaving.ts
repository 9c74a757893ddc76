import { useEffect } from 'react'
import { useStableCallback } from '@/ui/action'

/** While `isEnabled`, the browser asks for confirmation before the page is closed or reloaded. */
export function useLeaveConfirmation(
  isEnabled: boolean,
  question: string,
  onBeforeQuestion: () => void = () => {},
) {
  const askToLeave = useStableCallback((event: BeforeUnloadEvent) => {
    onBeforeQuestion()
    event.preventDefault()
    // Older browsers ask only if this text is set, but most of them don't show it.
    event.returnValue = question
  })
  useEffect(() => {
    if (!isEnabled) return
    window.addEventListener('beforeunload', askToLeave)
    return () => window.removeEventListener('beforeunload', askToLeave)
  }, [isEnabled, askToLeave])
}
