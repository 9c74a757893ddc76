/** The paging part of a list answer, as the server names it. */
export interface PaginationMeta {
  current_page: number
  last_page: number
  per_page: number
  total: number
}

/** Most answers wrap their record or list in `data`. */
export interface Data<T> {
  data: T
}

/** A page of rows; where the paging stands differs by endpoint. */
export type PagedAnswer<T> = Data<T[]> &
  ({ meta: PaginationMeta } | { pagination: PaginationMeta } | PaginationMeta)

export function pagingOf(answer: PagedAnswer<unknown>): PaginationMeta {
  if ('meta' in answer) return answer.meta
  if ('pagination' in answer) return answer.pagination
  return answer
}
