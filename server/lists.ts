import type { Context } from './http'
import type { Row } from './store'

/** Reads a boolean, which can also be a number or a text. Files that were made from a spreadsheet contain "TRUE". */
export const isTrue = (value: unknown) =>
  value === true || value === 1 || (typeof value === 'string' && /^(true|1)$/i.test(value))

const isBooleanValue = (value: unknown) => typeof value === 'boolean' || value === 0 || value === 1

export interface ListRules<T> {
  /** The fields that are searched. */
  search?: (keyof T & string)[]
  /** The name of the query parameter with the search text. Default: "search". */
  searchParameter?: string
  /** The fields to filter by. A pair also gives the name of the query parameter, if it isn't the field's name. */
  filters?: ((keyof T & string) | [field: keyof T & string, parameter: string])[]
  /** Filters the rows by any other condition. */
  where?: (row: T, query: Record<string, string>) => boolean
  /**
   * Always sorts the rows by their `order` field, even if the query asks for another order. With
   * `addResource`, a new row without a position comes last.
   */
  hasOrderField?: boolean
  /**
   * The fields that the query may sort by. Default: all fields. Sorting by a hidden field would reveal something about
   * its values.
   */
  sortable?: (keyof T & string)[]
  /** The field to sort by if the query doesn't ask for an order. */
  sortBy?: keyof T & string
  /** Lists the newest rows first if the query doesn't ask for an order. */
  newestFirst?: boolean
  perPage?: number
}

const matchesFilter = (value: unknown, wanted: string) =>
  isBooleanValue(value) ? isTrue(value) === isTrue(wanted) : String(value) === wanted

/** Removes accents, capitals and outer spaces, so that searches ignore them. */
export const normalizeText = (text: unknown) =>
  String(text ?? '')
    .trim()
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .toLowerCase()
    .replaceAll('đ', 'd')

export const sortByOrder = <T extends { order?: number }>(rows: T[]): T[] =>
  rows.toSorted((a, b) => (a.order ?? 0) - (b.order ?? 0))

/** Sorts the rows as the query asks. The pages use different names for the same query parameters. */
function sortRows<T extends Row>(
  query: Record<string, string>,
  rows: T[],
  { sortable, sortBy }: ListRules<T>,
): T[] {
  const sortField = query.sort_by ?? query.sortBy ?? query.order_by ?? sortBy
  if (!sortField) return rows
  const field = (sortField === 'createdAt' ? 'created_at' : sortField) as keyof T & string
  if (sortable && !sortable.includes(field)) return rows
  const compare = new Intl.Collator('vi', { numeric: true }).compare
  const ascending = rows.toSorted((a, b) => compare(String(a[field] ?? ''), String(b[field] ?? '')))
  const direction =
    query.sort_direction ?? query.sort_order ?? query.sortOrder ?? query.order_direction
  return direction === 'desc' ? ascending.reverse() : ascending
}

/** Returns the rows that match the query's search and filters, in the order that the query asks for. */
export function selectRows<T extends Row>(c: Context, rows: T[], rules: ListRules<T> = {}): T[] {
  const query = c.req.query()
  let matchingRows = rows
  const searchText = normalizeText(query[rules.searchParameter ?? 'search'])
  if (searchText && rules.search) {
    matchingRows = matchingRows.filter((row) =>
      rules.search!.some((field) => normalizeText(row[field]).includes(searchText)),
    )
  }
  for (const filter of rules.filters ?? []) {
    const [field, parameter]: [keyof T, string] = Array.isArray(filter) ? filter : [filter, filter]
    const wanted = query[parameter]
    if (wanted) matchingRows = matchingRows.filter((row) => matchesFilter(row[field], wanted))
  }
  if (rules.where) matchingRows = matchingRows.filter((row) => rules.where!(row, query))
  if (rules.hasOrderField) return sortByOrder(matchingRows as (T & { order?: number })[])
  return sortRows(query, rules.newestFirst ? matchingRows.toReversed() : matchingRows, rules)
}

/** Returns one page of the matching rows, with the data for the pagination. */
export function paginateRows<T extends Row>(c: Context, rows: T[], rules: ListRules<T> = {}) {
  const query = c.req.query()
  const matchingRows = selectRows(c, rows, rules)
  const isUnpaged = query.paginate === 'false' || query.limit === '0'
  const perPage = isUnpaged
    ? matchingRows.length || 1
    : Number(query.per_page ?? query.limit) || rules.perPage || 10
  const page = Math.max(1, Number(query.page) || 1)
  return {
    data: matchingRows.slice((page - 1) * perPage, page * perPage),
    meta: {
      current_page: page,
      last_page: Math.max(1, Math.ceil(matchingRows.length / perPage)),
      per_page: perPage,
      total: matchingRows.length,
    },
  }
}
