import { statusOf } from '@/api/request'

/** The text for a failed press in the bars: nobody answered, or the server refused. */
export const failureKey = (failure: unknown) =>
  statusOf(failure) === undefined ? 'auth:networkError' : 'auth:serverError'
