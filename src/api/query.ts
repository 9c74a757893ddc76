import type { Query } from './request'

/** Removes empty filters from a query. */
export const omitEmpty = (query: Query): Query =>
  Object.fromEntries(Object.entries(query).filter(([, value]) => value != null && value !== ''))
