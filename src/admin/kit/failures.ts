import { fieldErrors, mayHaveSucceeded, serverMessage, statusOf } from '@/api/request'
import { toast } from '@/ui/toast'
import { type Refusal, joinErrors, reasonInAlert } from './formErrors'

/**
 * How to report a failure:
 *
 * | what has failed | what to use |
 * |---|---|
 * | a form's save | nothing: the form says why, or a toast does after the user has left the form |
 * | a button's request | `toastFailure(text)` |
 * | a confirmed action | `errorText` of `ConfirmDialog` or `DeleteDialog` |
 * | a load | `IfLoadFailed` |
 *
 * Pages with messages of their own also use:
 *
 * | message | what to use |
 * |---|---|
 * | a text and the reason, in an alert | `alertFailure(text)` |
 * | only the reason, in a toast or an alert | `toastReason()`, `alertReason(text)` |
 * | a toast in addition to the errors in a form | `...failureToasts` |
 * | an error in place of the page's content | `usePageFailure()` |
 * | any other | `describeFailure(failure)`, `getLostResponseWarning(failure)` |
 */

/** Returns a function that shows a toast with this text and the reason for a failure. */
export const toastFailure = (text: string) => (failure: unknown) =>
  toast.error(text, getReason(text, failure))

/** Like `toastFailure`, with `window.alert`. */
export const alertFailure = (text: string) => (failure: unknown) =>
  window.alert(withReason(text, failure))

/**
 * Returns an `onRefused` function for a form. Its toast says why the save has failed, unless a field shows an error.
 * The toast shows `text` if the server gave no reason, or one that is too long for a toast.
 */
export const toastReason =
  (text = 'Có lỗi xảy ra') =>
  (_: unknown, { hasVisibleErrors, errorSummary = text }: Refusal) => {
    if (!hasVisibleErrors) toast.error(errorSummary.split('\n').length > 3 ? text : errorSummary)
  }

/**
 * Returns a function that shows the reason for a failure by `window.alert`, or `text` if the server gave none. The
 * function can also be the `onRefused` of a form.
 */
export const alertReason = (text: string) => (failure: unknown) => {
  window.alert(describeFailure(failure, text))
  return reasonInAlert
}

const checkFieldsText = 'Vui lòng kiểm tra lại thông tin'

/** Options for `useRecordForm` that report invalid fields and failed saves in a toast, too. */
export const failureToasts = {
  onInvalid: () => toast.error(checkFieldsText),
  onRefused: (_: unknown, { errors }: Refusal) =>
    toast.error(errors ? checkFieldsText : 'Đã xảy ra lỗi. Vui lòng thử lại sau.'),
}

/**
 * Returns one text that describes a failure: a missing connection, the server's errors, or `fallback`
 * if the server sent none.
 */
export function describeFailure(failure: unknown, fallback = ''): string {
  if (statusOf(failure) === undefined) return 'Không thể kết nối đến server'
  const errors = fieldErrors(failure)
  return errors ? joinErrors(errors) : (serverMessage(failure) ?? fallback)
}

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
  const reason = getLostResponseWarning(failure) ?? describeFailure(failure)
  return text.includes(reason) ? undefined : reason
}

/** Adds the reason to an error text. */
export const withReason = (text: string, failure: unknown) =>
  [text, getReason(text, failure)].filter(Boolean).join('\n')
