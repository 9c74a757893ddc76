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
export type PagedAnswer<T> = Data<T[]> & {
  meta?: SentPaging | null
  pagination?: SentPaging | null
} & SentPaging

/** The rows of a list; an answer without a list has none. */
export const rowsOf = <T>({ data }: { data?: T[] | null }): T[] => (Array.isArray(data) ? data : [])

/** The paging of a list. What the server leaves out follows from the rest and from what was asked. */
export function pagingOf(
  answer: PagedAnswer<unknown>,
  asked: { page?: number; perPage?: number } = {},
): PaginationMeta {
  const sent = answer.meta ?? answer.pagination ?? answer
  const { length } = rowsOf(answer)
  const total = Number(sent.total ?? length)
  const per_page = Number(sent.per_page ?? asked.perPage) || length || 1
  return {
    total,
    per_page,
    current_page: Number(sent.current_page ?? asked.page) || 1,
    last_page: Number(sent.last_page ?? Math.ceil(total / per_page)) || 1,
  }
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  Object.prototype.toString.call(value) === '[object Object]'

/** A list that the server has filtered can arrive with its rows under their old positions. */
function isScatteredList(record: Record<string, unknown>) {
  const rows = Object.entries(record)
  return rows.length > 0 && rows.every(([name, row]) => /^\d+$/.test(name) && isRecord(row))
}

function fromJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return null
  }
}

/** Settings of any shape, which go back as they came: nothing in them is a list because of its keys. */
const freeFields = ['config', 'value']

function readValue(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(readValue)
  if (!isRecord(value)) return value
  if (isScatteredList(value)) return Object.values(value).map(readValue)
  for (const [name, field] of Object.entries(value)) {
    if (freeFields.includes(name)) continue
    // Some endpoints send the translations as they are stored.
    const isText = name === 'translations' && typeof field === 'string'
    value[name] = readValue(isText ? fromJson(field) : field)
  }
  return value
}

/** Every answer passes here, so that pages find in it what its type says. */
export const readAnswer = <Body>(body: Body): Body => (readValue(body) ?? {}) as Body
