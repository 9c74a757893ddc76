import { type ReactNode, useEffect } from 'react'
import { wait } from './action'
import type { Place } from './Toaster'

/** Without a network it could not be fetched any more, and that is what many toasts are about. */
export const loadToasts = () => import('./Toaster')

let place: Place = 'top-right'

/** Where toasts appear while this page is open, as long as nothing else is in that place. */
export const useToastPlace = (preferred: Place) =>
  useEffect(() => {
    place = preferred
    return () => {
      place = 'top-right'
    }
  }, [preferred])

type Toasts = ReturnType<(typeof import('./Toaster'))['showToaster']>

const waiting: ((toasts: Toasts) => void)[] = []
let isShowing = false

/**
 * Toasts for the whole app: they outlive the form or page that raised them. The first one puts their host
 * into the page. One that comes before their code can be loaded waits for it.
 */
async function showWaiting() {
  if (isShowing) return
  isShowing = true
  while (waiting.length) {
    try {
      const { showToaster } = await loadToasts()
      const toasts = showToaster(place)
      waiting.shift()!(toasts)
    } catch (failure) {
      console.error('Messages can’t be shown yet:', failure)
      await wait(3000)
    }
  }
  isShowing = false
}

/** `details` stand below the message. */
const show =
  (kind: 'success' | 'error' | 'warning' | 'info') => (message: ReactNode, details?: string) => {
    waiting.push(({ toast, position }) => toast[kind](message, { position, description: details }))
    void showWaiting()
  }

export const toast = {
  success: show('success'),
  error: show('error'),
  warning: show('warning'),
  info: show('info'),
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
