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

type PartialPaging = Partial<PaginationMeta>

/** A page of rows; where the paging stands differs by endpoint, and a whole list may have none. */
export type PagedResponse<T> = Data<T[]> & {
  meta?: PartialPaging | null
  pagination?: PartialPaging | null
} & PartialPaging

/**
 * A list where one is asked for: an empty one where the server sends none. What it has filtered can arrive
 * as an object, with the rows under their old positions.
 */
export function toArray<T>(list: T[] | null | undefined): T[] {
  if (Array.isArray(list)) return list
  const rows = typeof list === 'object' && list ? Object.entries<T>(list) : []
  return rows.every(([key]) => /^\d+$/.test(key)) ? rows.map(([, row]) => row) : []
}

/** The rows of a list's answer. */
export const readRows = <T>({ data }: { data?: T[] | null }): T[] => toArray(data)

/** A field that some endpoints send as it is stored, as JSON text; null where there is nothing to read. */
export function parseJsonField<T extends object>(field: T | string | null | undefined): T | null {
  try {
    const parsed = (typeof field === 'string' ? JSON.parse(field) : field) as T | null
    return typeof parsed === 'object' ? parsed : null
  } catch {
    return null
  }
}

/** The paging of a list. What the server leaves out follows from the rest and from what was asked. */
export function readPaging(
  response: PagedResponse<unknown>,
  requested: { page?: number; perPage?: number } = {},
): PaginationMeta {
  const paging = response.meta ?? response.pagination ?? response
  const { length } = readRows(response)
  const total = Number(paging.total ?? length)
  const per_page = Number(paging.per_page ?? requested.perPage) || length || 1
  return {
    total,
    per_page,
    current_page: Number(paging.current_page ?? requested.page) || 1,
    last_page: Number(paging.last_page ?? Math.ceil(total / per_page)) || 1,
  }
}
