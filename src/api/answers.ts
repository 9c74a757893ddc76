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

type SentPaging = Partial<PaginationMeta>

/** A page of rows; where the paging stands differs by endpoint, and a whole list may have none. */
export type PagedAnswer<T> = Data<T[]> & { meta?: SentPaging; pagination?: SentPaging } & SentPaging

/** The paging of a list. What the server leaves out follows from the rest and from what was asked. */
export function pagingOf(
  answer: PagedAnswer<unknown>,
  asked: { page?: number; perPage?: number } = {},
): PaginationMeta {
  const sent = answer.meta ?? answer.pagination ?? answer
  const total = Number(sent.total ?? answer.data.length)
  const per_page = Number(sent.per_page ?? asked.perPage) || answer.data.length || 1
  return {
    total,
    per_page,
    current_page: Number(sent.current_page ?? asked.page) || 1,
    last_page: Number(sent.last_page ?? Math.ceil(total / per_page)) || 1,
  }
}
