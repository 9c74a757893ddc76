import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { useStableCallback } from '@/ui/action'

/**
 * Returns a function that leaves a lesson or review for another page. That page replaces the lesson's history entry,
 * because the back button would start the lesson again.
 */
export function useLeave() {
  const navigate = useNavigate()
  return (address: string) => void navigate(address, { replace: true })
}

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
