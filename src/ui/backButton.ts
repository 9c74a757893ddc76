import { useEffect } from 'react'
import { useStableCallback } from './action'

/** The part of the browser's `CloseWatcher` that this file uses. Chrome has it since version 126. */
type CloseWatcher = EventTarget & { destroy: () => void }

/** On computers, a `CloseWatcher` also reacts to Escape, which dialogs and panels handle themselves. */
const hasBackButton = () => /Android/.test(navigator.userAgent) && 'CloseWatcher' in window

/** The callbacks of all open components, with the newest last. */
const handlers: (() => void)[] = []
let watcher: CloseWatcher | undefined

/** A `CloseWatcher` receives a single press, so each press needs a new one. */
function watchNextPress() {
  if (!handlers.length) {
    watcher?.destroy()
    watcher = undefined
  } else if (!watcher) {
    watcher = new (window as unknown as { CloseWatcher: new () => CloseWatcher }).CloseWatcher()
    watcher.addEventListener('close', () => {
      watcher = undefined
      handlers.at(-1)?.()
      watchNextPress()
    })
  }
}

/**
 * Handles Android's back button while `isOpen` is set, instead of leaving the page. If several components do so, the
 * one that was opened last gets the press.
 */
export function useBackButton(isOpen: boolean, onPress: () => void) {
  const handlePress = useStableCallback(onPress)
  useEffect(() => {
    if (!isOpen || !hasBackButton()) return undefined
    handlers.push(handlePress)
    watchNextPress()
    return () => {
      handlers.splice(handlers.indexOf(handlePress), 1)
      watchNextPress()
    }
  }, [isOpen, handlePress])
}
