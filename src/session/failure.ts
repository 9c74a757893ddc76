import { serverMessage, statusOf } from '@/api/request'
import { i18n } from '@/i18n'

/** The text for a press that failed: nobody answered, or the server refused. */
export const failureKey = (failure: unknown) =>
  statusOf(failure) === undefined ? 'auth:networkError' : 'auth:serverError'

/** The same, in the server's own words where it has some. */
export const failureMessage = (failure: unknown) =>
  serverMessage(failure) ?? i18n.t(failureKey(failure))
