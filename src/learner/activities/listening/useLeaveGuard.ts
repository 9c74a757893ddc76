import { useEffect, useRef } from 'react'
import { useLeavingQuestion } from '@/learner/activity-kit/leaving'
import { useStable } from '@/ui/action'

/**
 * Keeps the learner from leaving by accident while the recording plays. For the browser's back button an
 * entry with the page's own address lies on top of the history; a press while nothing plays passes it by.
 */
export function useLeaveGuard(isPlaying: boolean, askToLeave: () => void, pause: () => void) {
  const isGuarded = useRef(false)
  const guard = useStable(() => {
    if (isGuarded.current) return
    isGuarded.current = true
    window.history.pushState(window.history.state, '', window.location.href)
  })
  const onBack = useStable(() => {
    if (!isGuarded.current) return
    isGuarded.current = false
    if (!isPlaying) return window.history.back()
    guard()
    askToLeave()
  })

  useEffect(() => {
    if (isPlaying) guard()
  }, [isPlaying, guard])
  useEffect(() => {
    window.addEventListener('popstate', onBack)
    return () => window.removeEventListener('popstate', onBack)
  }, [onBack])
  useLeavingQuestion(isPlaying, 'Bạn có muốn ngưng học? Audio sẽ được tạm dừng.', pause)
}
