import type { Query } from './request'

/** Leaves out empty parameters, except `kept`, which the server expects even if it is empty. */
export const omitEmpty = (query: Query, kept?: string): Query =>
  Object.fromEntries(
    Object.entries(query).filter(
      ([name, value]) => name === kept || (value != null && value !== ''),
    ),
  )
