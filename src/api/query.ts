import type { Query } from './request'

export const omitEmpty = (query: Query): Query =>
  Object.fromEntries(Object.entries(query).filter(([, value]) => value != null && value !== ''))
