import { useEffect, useRef } from 'react'
import { useLeave, useLeaveConfirmation } from '@/learner/activity-kit/leaving'
import { useStableCallback } from '@/ui/action'

const isOnExtraHistoryEntry = () => Boolean(window.history.state?.isGuard)

const addExtraHistoryEntry = () => {
  const entryState = { ...window.history.state, isGuard: true }
  if (!isOnExtraHistoryEntry()) window.history.pushState(entryState, '', window.location.href)
}

/**
 * Keeps the text's scroll position when the learner presses the back button. By default, the browser would restore the
 * position that it saved with the previous history entry.
 */
const disableScrollRestoration = () => {
  window.history.scrollRestoration = 'manual'
}

/** Resets `scrollRestoration` to its default, because the browser keeps the value for this history entry. */
const enableScrollRestoration = () => {
  window.history.scrollRestoration = 'auto'
}

function removeExtraHistoryEntry() {
  window.addEventListener('popstate', enableScrollRestoration, { once: true })
  window.history.back()
}

/**
 * Calls `askToLeave` when the learner presses the browser's back button while the recording plays. Pages can't cancel
 * that button, so the hook adds a second history entry with the same address. The first press only leaves that entry.
 * Returns a function that leaves the page.
 */
function useBackButtonGuard(isPlaying: boolean, askToLeave: () => void) {
  const leave = useLeave()
  const nextAddress = useRef<string>(undefined)
  useEffect(() => {
    if (isPlaying) addExtraHistoryEntry()
  }, [isPlaying])

  const handleExtraEntryLeft = useStableCallback(() => {
    if (nextAddress.current) {
      leave(nextAddress.current)
    } else if (isPlaying) {
      addExtraHistoryEntry()
      askToLeave()
    } else {
      window.history.back() // the first press has only left the extra entry: now leave the page
    }
  })

  useEffect(() => {
    const { href } = window.location
    const isAddressUnchanged = () => window.location.href === href
    const handlePopState = () => {
      const hasLeftExtraEntry = isAddressUnchanged() && !isOnExtraHistoryEntry()
      if (hasLeftExtraEntry) handleExtraEntryLeft()
    }
    window.addEventListener('popstate', handlePopState)
    disableScrollRestoration()
    return () => {
      window.removeEventListener('popstate', handlePopState)
      enableScrollRestoration()
      // If the lesson has ended but the page is still open, remove the extra entry: the next lesson replaces the current
      // history entry, which must be the page's own.
      if (isAddressUnchanged() && isOnExtraHistoryEntry()) removeExtraHistoryEntry()
    }
  }, [handleExtraEntryLeft])

  return (address: string) => {
    if (!isOnExtraHistoryEntry()) return leave(address)
    nextAddress.current = address
    window.history.back() // first leave the extra entry, because the new page replaces only one entry
  }
}

/** Asks before the learner leaves the page while the recording plays. Leave the page with the returned function. */
export function useLeaveGuard(isPlaying: boolean, askToLeave: () => void, pause: () => void) {
  useLeaveConfirmation(isPlaying, 'Bạn có muốn ngưng học? Audio sẽ được tạm dừng.', pause)
  return useBackButtonGuard(isPlaying, askToLeave)
}
