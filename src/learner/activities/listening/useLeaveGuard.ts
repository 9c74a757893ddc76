import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { useLeavingQuestion } from '@/learner/activity-kit/leaving'
import { useStableCallback } from '@/ui/action'

const isOnGuard = () => Boolean(window.history.state?.isGuard)
const guard = () => {
  const entry = { ...window.history.state, isGuard: true }
  if (!isOnGuard()) window.history.pushState(entry, '', window.location.href)
}
/** The choice belongs to the current entry, and to those that are added from it. */
const restoreScrolling = () => {
  window.history.scrollRestoration = 'auto'
}

/**
 * Keeps the learner from leaving by accident while the recording plays. For the browser's back button an
 * entry with the page's own address lies on top of the history; a press while nothing plays passes it by.
 * Returns how the page leaves by itself, so that the entry doesn't stay behind.
 */
export function useLeaveGuard(isPlaying: boolean, askToLeave: () => void, pause: () => void) {
  const navigate = useNavigate()
  useEffect(() => {
    if (isPlaying) guard()
  }, [isPlaying])

  const onBack = useStableCallback(() => {
    if (isOnGuard()) return
    if (!isPlaying) return window.history.back()
    guard()
    askToLeave()
  })
  useEffect(() => {
    const { href } = window.location
    const onMove = () => {
      if (window.location.href === href) onBack()
    }
    window.addEventListener('popstate', onMove)
    // Else the text jumps back to where it stood when the guard was set up.
    window.history.scrollRestoration = 'manual'
    return () => {
      window.removeEventListener('popstate', onMove)
      restoreScrolling()
      // The lesson has ended on its page. The next one takes the place of the entry below, not of the guard.
      if (!isOnGuard() || window.location.href !== href) return
      window.addEventListener('popstate', restoreScrolling, { once: true })
      window.history.back()
    }
  }, [onBack])

  useLeavingQuestion(isPlaying, 'Bạn có muốn ngưng học? Audio sẽ được tạm dừng.', pause)
  return (address: string) => void navigate(address, { replace: isOnGuard() })
}
