import { type ReactNode, useEffect } from 'react'
import { wait } from './action'
import type { ToastPosition } from './Toaster'

/**
 * Loads the code of the toasts. The app calls this at the start: many toasts report that the
 * network is gone, and then the code could no longer be loaded.
 */
export const loadToaster = () => import('./Toaster')

let toastPosition: ToastPosition = 'top-right'

/** Sets the preferred position of toasts while the current page is open. */
export const useToastPosition = (preferred: ToastPosition) =>
  useEffect(() => {
    toastPosition = preferred
    return () => {
      toastPosition = 'top-right'
    }
  }, [preferred])

type ToasterApi = ReturnType<(typeof import('./Toaster'))['showToaster']>

const queuedToasts: ((toaster: ToasterApi) => void)[] = []
let isQueueRunning = false

/**
 * Shows the queued toasts one after another. If the code of the toasts can't be loaded, the queue
 * waits and tries again.
 */
async function showQueuedToasts() {
  if (isQueueRunning) return
  isQueueRunning = true
  while (queuedToasts.length) {
    try {
      const { showToaster } = await loadToaster()
      const toaster = showToaster(toastPosition)
      const showToast = queuedToasts.shift()!
      showToast(toaster)
    } catch (failure) {
      console.error('Messages can’t be shown yet:', failure)
      await wait(3000)
    }
  }
  isQueueRunning = false
}

/** `repeatedAt` is the time at which the same error was last reported, also if its toast stayed still. */
let lastError = { text: '', time: -Infinity, repeatedAt: -Infinity }

/** Returns whether an error toast has just announced this text, so that the page doesn't have to. */
export const isInNewErrorToast = (text: ReactNode) =>
  typeof text === 'string' &&
  performance.now() - lastError.time < 1000 &&
  lastError.text.includes(text)

const createToastFunction =
  (kind: 'success' | 'error' | 'warning' | 'info') => (message: ReactNode, details?: string) => {
    const text = [message, details].filter((part) => typeof part === 'string').join('\n')
    const now = performance.now()
    const isRepeated =
      kind === 'error' && lastError.text === text && now - lastError.repeatedAt < 1000
    if (kind === 'error')
      lastError = { text, time: isRepeated ? lastError.time : now, repeatedAt: now }
    queuedToasts.push(({ toast, position }) => {
      // Show an equal text only once. The toast appears again, so that people notice a second failure. Only an
      // error that repeats within a second keeps its toast still, such as a search that fails at each letter.
      const equalToast = toast
        .getToasts()
        .find(
          (shown) => 'title' in shown && shown.title === message && shown.description === details,
        )
      if (equalToast && !isRepeated) toast.dismiss(equalToast.id)
      const id = isRepeated ? equalToast?.id : undefined
      toast[kind](message, { id, position, description: details })
    })
    void showQueuedToasts()
  }

export const toast = {
  success: createToastFunction('success'),
  error: createToastFunction('error'),
  warning: createToastFunction('warning'),
  info: createToastFunction('info'),
  /** Removes all visible toasts, for example an error text after a second try has succeeded. */
  dismissAll() {
    queuedToasts.push(({ toast }) => toast.dismiss())
    void showQueuedToasts()
  },
}
