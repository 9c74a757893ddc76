import { ApiFailure } from '@/api/client'
import { serverMessage, statusOf } from '@/api/request'
import { i18n } from '@/i18n'

/**
 * Returns the translation key of a general error text: no connection, or an error on the server.
 * `otherKey` is for failures that aren't an `ApiFailure`.
 */
export function failureTextKey(failure: unknown, otherKey = 'auth:serverError') {
  if (!(failure instanceof ApiFailure)) return otherKey
  return statusOf(failure) === undefined ? 'auth:networkError' : 'auth:serverError'
}

/** Returns the server's error message, or a general text if the response has none. */
export const failureMessage = (failure: unknown, otherKey?: string) =>
  serverMessage(failure) ?? i18n.t(failureTextKey(failure, otherKey))
