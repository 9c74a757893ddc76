import { fieldErrors, serverMessage } from '@/api/request'

/** Error texts by field. */
export type Errors = Partial<Record<string, string[]>>

/** The server's reasons for not saving a form. */
export interface Refusal {
  /** Undefined if the server sent no errors for fields. */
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
}

/**
 * An `onRefused` function returns this if its alert has given the reason. The form also shows the
 * reason, but screen readers don't announce it again.
 */
export const reasonInAlert = ''

/** Returns one line for each field. */
export const joinErrors = (errors: Errors) =>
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
      errorSummary: generalMessage,
      hasVisibleErrors: false,
      hiddenErrorText: generalMessage, // belongs to no field
    }
  }
  const errors = assignToFields(serverErrors, isFieldVisible)
  const hiddenErrorText = joinHiddenErrors(errors, isFieldVisible)
  return {
    errors,
    errorSummary: hiddenErrorText ?? generalMessage,
    hasVisibleErrors: Object.keys(errors).some(isFieldVisible),
    hiddenErrorText,
  }
}
