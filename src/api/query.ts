import type { Query } from './request'

/** A query without what is empty, for lists where a filter that isn't set doesn't travel. */
export const omitEmpty = (query: Query): Query =>
  Object.fromEntries(Object.entries(query).filter(([, value]) => value != null && value !== ''))
