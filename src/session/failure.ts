import { statusOf } from '@/api/request'

/** The text for a press that failed: nobody answered, or the server refused. */
export const failureKey = (failure: unknown) =>
  statusOf(failure) === undefined ? 'auth:networkError' : 'auth:serverError'
