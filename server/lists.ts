import type { Request } from './http'
import type { Row } from './store'

/** What lists, filters and switches read as set. */
export const isTrue = (value: unknown) =>
  value === true || value === 1 || value === '1' || value === 'true'

const isSwitch = (value: unknown) => typeof value === 'boolean' || value === 0 || value === 1

export interface ListRules<T> {
  /** Fields in which a search looks. */
  search?: (keyof T & string)[]
  /** The search's query parameter, where it isn't "search". */
  searchAs?: string
  /** Fields to filter by, with the query parameter where its name differs; an empty one means all. */
  filters?: ((keyof T & string) | [field: keyof T & string, parameter: string])[]
  /** Any other choice by the query. */
  where?: (row: T, query: Record<string, string>) => boolean
  /** The rows come by their `order`, whatever the query wishes. */
  ordered?: boolean
  /** Fields that the query may sort by, where it may not see them all. */
  sortable?: (keyof T & string)[]
  /** For lists that don't ask for a sorting: what was just written comes first. */
  newestFirst?: boolean
  perPage?: number
}

const matches = (value: unknown, wanted: string) =>
  isSwitch(value) ? isTrue(value) === isTrue(wanted) : String(value) === wanted

/** A text as searches compare it: without accents and capitals. */
export const plain = (text: unknown) =>
  String(text ?? '')
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replaceAll('đ', 'd')

export const inOrder = <T extends { order?: number }>(rows: T[]): T[] =>
  rows.toSorted((a, b) => (a.order ?? 0) - (b.order ?? 0))

/** Lists differ in how they name their sorting. What sorts alike goes by age. */
function sorted<T extends Row>(
  query: Record<string, string>,
  rows: T[],
  sortable?: (keyof T)[],
): T[] {
  const by = query.sort_by ?? query.sortBy ?? query.order_by
  if (!by) return rows
  const field = (by === 'createdAt' ? 'created_at' : by) as keyof T
  if (sortable && !sortable.includes(field)) return rows
  const order = new Intl.Collator('vi', { numeric: true }).compare
  const rising = rows.toSorted((a, b) => order(String(a[field] ?? ''), String(b[field] ?? '')))
  const direction =
    query.sort_direction ?? query.sort_order ?? query.sortOrder ?? query.order_direction
  return direction === 'desc' ? rising.reverse() : rising
}

/** The rows that the request's query asks for, in the order it wishes. */
export function chosenRows<T extends Row>(c: Request, rows: T[], rules: ListRules<T> = {}): T[] {
  const query = c.req.query()
  let found = rows
  const search = plain(query[rules.searchAs ?? 'search']).trim()
  if (search && rules.search) {
    found = found.filter((row) => rules.search!.some((field) => plain(row[field]).includes(search)))
  }
  for (const filter of rules.filters ?? []) {
    const [field, parameter]: [keyof T, string] = Array.isArray(filter) ? filter : [filter, filter]
    const wanted = query[parameter]
    if (wanted) found = found.filter((row) => matches(row[field], wanted))
  }
  if (rules.where) found = found.filter((row) => rules.where!(row, query))
  if (rules.ordered) return inOrder(found as (T & { order?: number })[])
  return sorted(query, rules.newestFirst ? found.toReversed() : found, rules.sortable)
}

/** One page of those rows, with its paging. */
export function listPage<T extends Row>(c: Request, rows: T[], rules: ListRules<T> = {}) {
  const query = c.req.query()
  const found = chosenRows(c, rows, rules)
  const isWhole = query.paginate === 'false' || query.limit === '0'
  const perPage = isWhole
    ? found.length || 1
    : Number(query.per_page ?? query.limit) || rules.perPage || 10
  const page = Math.max(1, Number(query.page) || 1)
  return {
    data: found.slice((page - 1) * perPage, page * perPage),
    meta: {
      current_page: page,
      last_page: Math.max(1, Math.ceil(found.length / perPage)),
      per_page: perPage,
      total: found.length,
    },
  }
}
