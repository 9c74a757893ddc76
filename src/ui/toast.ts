import { type ReactNode, useEffect } from 'react'
import { wait } from './action'
import type { Place } from './Toaster'

/** Without a network it could not be fetched any more, and that is what many toasts are about. */
export const loadToasts = () => import('./Toaster')

let toastPosition: Place = 'top-right'

/** Where toasts appear while this page is open, as long as nothing else is in that place. */
export const useToastPlace = (preferred: Place) =>
  useEffect(() => {
    toastPosition = preferred
    return () => {
      toastPosition = 'top-right'
    }
  }, [preferred])

type ToasterApi = ReturnType<(typeof import('./Toaster'))['showToaster']>

const queuedToasts: ((toasts: ToasterApi) => void)[] = []
let isQueueRunning = false

/**
 * Toasts for the whole app: they outlive the form or page that raised them. The first one puts their host
 * into the page. One that comes before their code can be loaded waits for it.
 */
async function showQueuedToasts() {
  if (isQueueRunning) return
  isQueueRunning = true
  while (queuedToasts.length) {
    try {
      const { showToaster } = await loadToasts()
      const toaster = showToaster(toastPosition)
      queuedToasts.shift()!(toaster)
    } catch (failure) {
      console.error('Messages can’t be shown yet:', failure)
      await wait(3000)
    }
  }
  isQueueRunning = false
}

/** `details` stand below the message. */
const createToastFunction =
  (kind: 'success' | 'error' | 'warning' | 'info') => (message: ReactNode, details?: string) => {
    queuedToasts.push(({ toast, position }) =>
      toast[kind](message, { position, description: details }),
    )
    void showQueuedToasts()
  }

export const toast = {
  success: createToastFunction('success'),
  error: createToastFunction('error'),
  warning: createToastFunction('warning'),
  info: createToastFunction('info'),
}

/**
 * For the end of a request: tells the user that it failed, and lets the failure go on. The text may depend
 * on the failure.
 */
export const toastFailure =
  (text: string | ((failure: unknown) => string)) =>
  (failure: unknown): never => {
    toast.error(typeof text === 'string' ? text : text(failure))
    throw failure
  }
