import { act } from '@testing-library/react'
import { onTestFinished, vi } from 'vitest'

/**
 * Makes the page believe that it runs on Android. Returns a function that presses the back button, and says whether the
 * page handled the press. Otherwise, the browser would go back.
 */
export function stubBackButton() {
  const watchers = new Set<EventTarget>()
  class CloseWatcher extends EventTarget {
    constructor() {
      super()
      watchers.add(this)
    }
    destroy() {
      watchers.delete(this)
    }
  }
  vi.stubGlobal('CloseWatcher', CloseWatcher)
  onTestFinished(() => void vi.unstubAllGlobals())
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Mozilla/5.0 (Linux; Android 10; K)')
  return () => {
    const watcher = [...watchers].at(-1)
    if (!watcher) return false
    watchers.delete(watcher)
    act(() => void watcher.dispatchEvent(new Event('close')))
    return true
  }
}
