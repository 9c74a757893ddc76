import { mayHaveSucceeded } from '@/api/request'
import { toast } from '@/ui/toast'
import { refusalText } from './refusals'

export const mayBeSavedText = 'Có thể thay đổi vừa rồi đã được lưu.'

/** Warns that a change may have been saved, and asks the user to look at the list before a retry. */
export const unsureText = `${mayBeSavedText} Hãy xem danh sách trước khi thử lại.`

/** Returns a warning if the response was lost, because a second try could then create a duplicate. */
export const getLostResponseWarning = (failure: unknown) =>
  mayHaveSucceeded(failure) ? unsureText : undefined

/**
 * Returns why a change has failed, or a warning if the response was lost. Undefined if `text` already says so or
 * the server gave no reason.
 */
export function getReason(text: string, failure: unknown) {
  const reason = getLostResponseWarning(failure) ?? refusalText(failure)
  return text.includes(reason) ? undefined : reason
}

/** Returns an `onFailure` function that shows a toast with the reason. */
export const toastFailedChange = (text: string) => (failure: unknown) =>
  toast.error(text, getReason(text, failure))

const waitingAlerts = new Set<string>()

/**
 * Shows an alert after a dialog has closed. An alert stops the page from rendering, so the dialog would
 * otherwise stay visible behind the alert and still say that its request is running. If two dialogs have waited
 * for the same request, the alert appears only once.
 */
export function alertAfterClosing(text: string) {
  if (waitingAlerts.has(text)) return
  waitingAlerts.add(text)
  setTimeout(() => {
    waitingAlerts.delete(text)
    window.alert(text)
  }, 50)
}

/** Adds the reason to an error text. */
export const withReason = (text: string, failure: unknown) =>
  [text, getReason(text, failure)].filter(Boolean).join('\n')

/** Like `toastFailedChange`, with `window.alert`. */
export const alertFailedChange = (text: string) => (failure: unknown) =>
  window.alert(withReason(text, failure))
