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
export type PagedResponse<T> = Data<T[]> & {
  meta?: SentPaging | null
  pagination?: SentPaging | null
} & SentPaging

/**
 * A list where one is asked for: an empty one where the server sends none. What it has filtered can arrive
 * as an object, with the rows under their old positions.
 */
export function toArray<T>(sent: T[] | null | undefined): T[] {
  if (Array.isArray(sent)) return sent
  const rows = typeof sent === 'object' && sent ? Object.entries<T>(sent) : []
  return rows.every(([place]) => /^\d+$/.test(place)) ? rows.map(([, row]) => row) : []
}

/** The rows of a list's answer. */
export const readRows = <T>({ data }: { data?: T[] | null }): T[] => toArray(data)

/** A field that some endpoints send as it is stored, as JSON text; null where there is nothing to read. */
export function parseJsonField<T extends object>(field: T | string | null | undefined): T | null {
  try {
    const read = (typeof field === 'string' ? JSON.parse(field) : field) as T | null
    return typeof read === 'object' ? read : null
  } catch {
    return null
  }
}

/** The paging of a list. What the server leaves out follows from the rest and from what was asked. */
export function readPaging(
  answer: PagedResponse<unknown>,
  asked: { page?: number; perPage?: number } = {},
): PaginationMeta {
  const sent = answer.meta ?? answer.pagination ?? answer
  const { length } = readRows(answer)
  const total = Number(sent.total ?? length)
  const per_page = Number(sent.per_page ?? asked.perPage) || length || 1
  return {
    total,
    per_page,
    current_page: Number(sent.current_page ?? asked.page) || 1,
    last_page: Number(sent.last_page ?? Math.ceil(total / per_page)) || 1,
  }
}
