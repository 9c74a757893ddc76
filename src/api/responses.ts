/** The paging of a list, with the API's field names. */
export interface PaginationMeta {
  current_page: number
  last_page: number
  per_page: number
  total: number
}

/** Most responses contain their record or list in `data`. */
export interface Data<T> {
  data: T
}

type PartialPaging = Partial<PaginationMeta>

/**
 * A response with one page of a list. Depending on the endpoint, the paging is in `meta`, in
 * `pagination` or beside `data`. Endpoints that return the whole list may send no paging.
 */
export type PagedResponse<T> = Data<T[]> & {
  meta?: PartialPaging | null
  pagination?: PartialPaging | null
} & PartialPaging

/**
 * Always returns a list. The API sends some filtered lists as objects, whose keys are the original
 * positions of the rows.
 */
export function toArray<T>(list: T[] | null | undefined): T[] {
  if (Array.isArray(list)) return list
  const rows = typeof list === 'object' && list ? Object.entries<T>(list) : []
  return rows.every(([key]) => /^\d+$/.test(key)) ? rows.map(([, row]) => row) : []
}

/** Returns the list in a response. A few endpoints send only the list, without `data`. */
export const readRows = <T>(response: T[] | { data?: T[] | null }): T[] =>
  toArray(Array.isArray(response) ? response : response.data)

/**
 * Returns the value of a field that some endpoints send as JSON text. Returns null if there is no
 * valid value.
 */
export function parseJsonField<T extends object>(field: T | string | null | undefined): T | null {
  try {
    const parsed = (typeof field === 'string' ? JSON.parse(field) : field) as T | null
    return typeof parsed === 'object' ? parsed : null
  } catch {
    return null
  }
}

/**
 * Returns the paging of a list. Missing values are calculated from the others and from the
 * requested page.
 */
export function readPaging(
  response: PagedResponse<unknown>,
  requested: { page?: number; perPage?: number } = {},
): PaginationMeta {
  const paging = response.meta ?? response.pagination ?? response
  const rowCount = readRows(response).length
  const total = Number(paging.total ?? rowCount)
  const per_page = Number(paging.per_page ?? requested.perPage) || rowCount || 1 // never 0
  return {
    total,
    per_page,
    current_page: Number(paging.current_page ?? requested.page) || 1,
    last_page: Number(paging.last_page ?? Math.ceil(total / per_page)) || 1,
  }
}
