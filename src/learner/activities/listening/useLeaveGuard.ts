import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { useLeaveConfirmation } from '@/learner/activity-kit/leaving'
import { useStableCallback } from '@/ui/action'

const isOnExtraHistoryEntry = () => Boolean(window.history.state?.isGuard)
const addExtraHistoryEntry = () => {
  const entryState = { ...window.history.state, isGuard: true }
  if (!isOnExtraHistoryEntry()) window.history.pushState(entryState, '', window.location.href)
}
/** Resets `scrollRestoration` to its default, because the browser keeps the value for this history entry. */
const enableScrollRestoration = () => {
  window.history.scrollRestoration = 'auto'
}

/**
 * Asks before the learner leaves the page while the recording plays. To catch the browser's back button, the hook
 * adds a second history entry with the same address. Leave the page with the returned function, which replaces that
 * entry.
 */
export function useLeaveGuard(isPlaying: boolean, askToLeave: () => void, pause: () => void) {
  const navigate = useNavigate()
  useEffect(() => {
    if (isPlaying) addExtraHistoryEntry()
  }, [isPlaying])

  const handleBack = useStableCallback(() => {
    if (isOnExtraHistoryEntry()) return
    // The learner only left the extra entry, so go back once more to leave the page.
    if (!isPlaying) return window.history.back()
    addExtraHistoryEntry()
    askToLeave()
  })
  useEffect(() => {
    const { href } = window.location
    const handlePopState = () => {
      if (window.location.href === href) handleBack()
    }
    window.addEventListener('popstate', handlePopState)
    // With the default value, the back button would scroll the text to an old position.
    window.history.scrollRestoration = 'manual'
    return () => {
      window.removeEventListener('popstate', handlePopState)
      enableScrollRestoration()
      // If the lesson ends while the page stays open, remove the extra entry. Otherwise, the next lesson would replace
      // that entry instead of the page's real one.
      if (!isOnExtraHistoryEntry() || window.location.href !== href) return
      window.addEventListener('popstate', enableScrollRestoration, { once: true })
      window.history.back()
    }
  }, [handleBack])

  useLeaveConfirmation(isPlaying, 'Bạn có muốn ngưng học? Audio sẽ được tạm dừng.', pause)
  return (address: string) => void navigate(address, { replace: isOnExtraHistoryEntry() })
}
