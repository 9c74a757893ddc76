import { type ReactNode, useEffect } from 'react'
import type { Place } from './Toaster'

/** Without a network it could not be fetched any more, and that is what many toasts are about. */
export const loadToasts = () => import('./Toaster')

/**
 * Toasts for the whole app: they outlive the form or page that raised them. The first one puts their host
 * into the page.
 */
const library = () => loadToasts().then(({ showToaster }) => showToaster(place))

let place: Place = 'top-right'

/** Where toasts appear while this page is open, as long as nothing else is in that place. */
export const useToastPlace = (preferred: Place) =>
  useEffect(() => {
    place = preferred
    return () => {
      place = 'top-right'
    }
  }, [preferred])

let isInUse = false

/** Makes room for a bar that appears where toasts of the last page stand. */
export const moveToasts = () => void (isInUse && library())

/** `details` stand below the message. */
const show =
  (kind: 'success' | 'error' | 'warning' | 'info') => (message: ReactNode, details?: string) => {
    isInUse = true
    library()
      .then(({ toast, position }) => toast[kind](message, { position, description: details }))
      .catch((error: unknown) => console.error('A message could not be shown:', message, error))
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
