import { fieldErrors, serverMessage, statusOf } from '@/api/request'
import { toast } from '@/ui/toast'

export type Errors = Partial<Record<string, string[]>>

/** A failed save with the server's errors. */
export interface Refusal {
  failure: unknown
  /** Error texts by field. Undefined if the server sent none. */
  errors?: Record<string, string[]>
  /**
   * For pages that show a single text: the errors that belong to no visible field, or else the
   * server's general message.
   */
  errorSummary?: string
  /**
   * Whether at least one of the errors is visible beside its field. If none is, the page has to
   * report the failed save.
   */
  hasVisibleErrors: boolean
  /** Why the save has failed, if the user has left the form. An open form shows the reason itself. */
  reasonAfterLeaving?: string
}

/**
 * An `onRefused` function returns this if its alert has given the reason. The form also shows the
 * reason, but screen readers don't announce it again.
 */
export const reasonInAlert = ''

const checkFieldsText = 'Vui lòng kiểm tra lại thông tin'

/** Options for `useRecordForm` that report invalid fields and failed saves in a toast. */
export const failureToasts = {
  onInvalid: () => toast.error(checkFieldsText),
  onRefused({ failure, errors, reasonAfterLeaving }: Refusal) {
    console.error('Form submission error:', failure)
    toast.error(
      errors ? checkFieldsText : 'Đã xảy ra lỗi. Vui lòng thử lại sau.',
      reasonAfterLeaving,
    )
  },
}

/**
 * Returns an `onRefused` function whose toast says why the save has failed. The toast shows `fallback` if the
 * server gave no reason, or one that is too long for a toast.
 */
export const reasonToast =
  (fallback = 'Có lỗi xảy ra') =>
  ({ errorSummary = fallback }: Refusal) =>
    toast.error(errorSummary.split('\n').length > 3 ? fallback : errorSummary)

/** Like `reasonToast`, but shows no toast if a field shows an error. */
export function toastRefusal(refusal: Refusal, fallback?: string) {
  if (!refusal.hasVisibleErrors) reasonToast(fallback)(refusal)
}

/** Returns an `onRefused` function that shows the same text in a toast after every failed save. */
export const notSavedToast =
  (text: string) =>
  ({ reasonAfterLeaving }: Refusal) =>
    toast.error(text, reasonAfterLeaving)

/** Reports a failed save by `window.alert` if no field shows an error. */
export function alertRefusal({ hasVisibleErrors }: Refusal) {
  if (!hasVisibleErrors) window.alert('Có lỗi xảy ra. Vui lòng thử lại sau.')
}

/** Returns one line for each field. */
const joinErrors = (errors: Errors) =>
  Object.values(errors)
    .map((texts) => texts?.join(', '))
    .join('\n')

/** Returns the errors that belong to no visible field. */
export const joinHiddenErrors = (errors: Errors, isFieldVisible: (field: string) => boolean) =>
  joinErrors(
    Object.fromEntries(
      Object.entries(errors).filter(([field, texts]) => texts && !isFieldVisible(field)),
    ),
  ) || undefined

/**
 * Returns one text that describes a failure: a missing connection, the server's errors, or `fallback`
 * if the server sent none.
 */
export function refusalText(failure: unknown, fallback = ''): string {
  if (statusOf(failure) === undefined) return 'Không thể kết nối đến server'
  const errors = fieldErrors(failure)
  return errors ? joinErrors(errors) : (serverMessage(failure) ?? fallback)
}

/**
 * Returns a handler that reports a failure and its reason by `window.alert`. Failures without a response
 * are logged.
 */
export const alertFailure = (logText: string, fallback: string) => (failure: unknown) => {
  if (statusOf(failure) === undefined) console.error(logText, failure)
  window.alert(refusalText(failure, fallback))
  return reasonInAlert
}

/**
 * Assigns the server's errors to the form's fields. An error in a list entry, such as
 * "recipients.1", belongs to the field "recipients" if the entry has no field of its own.
 */
function assignToFields(
  serverErrors: Record<string, string[]>,
  isFieldVisible: (field: string) => boolean,
) {
  const errors: Record<string, string[]> = {}
  for (const [name, texts] of Object.entries(serverErrors)) {
    const listField = name.split('.')[0]!
    const field = !isFieldVisible(name) && isFieldVisible(listField) ? listField : name
    errors[field] = [...new Set([...(errors[field] ?? []), ...texts])]
  }
  return errors
}

/**
 * Returns the server's errors, and `hiddenErrorText` with those that are not visible beside a field.
 * `isFieldVisible` says whether the form shows errors beside this field.
 */
export function readRefusal(
  failure: unknown,
  isFieldVisible: (field: string) => boolean,
): Refusal & { hiddenErrorText?: string } {
  const generalMessage = serverMessage(failure)
  const serverErrors = fieldErrors(failure)
  if (!serverErrors) {
    return {
      failure,
      errorSummary: generalMessage,
      hasVisibleErrors: false,
      hiddenErrorText: generalMessage, // belongs to no field
    }
  }
  const errors = assignToFields(serverErrors, isFieldVisible)
  const hiddenErrorText = joinHiddenErrors(errors, isFieldVisible)
  return {
    failure,
    errors,
    errorSummary: hiddenErrorText ?? generalMessage,
    hasVisibleErrors: Object.keys(errors).some(isFieldVisible),
    hiddenErrorText,
  }
}
