import { serverMessage, statusOf } from '@/api/request'
import { i18n } from '@/i18n'

/** Returns the translation key of a general error text: no connection, or an error on the server. */
export const failureTextKey = (failure: unknown) =>
  statusOf(failure) === undefined ? 'auth:networkError' : 'auth:serverError'

/** Returns the server's error message, or a general text if the response has none. */
export const failureMessage = (failure: unknown) =>
  serverMessage(failure) ?? i18n.t(failureTextKey(failure))
