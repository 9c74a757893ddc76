import type { Request } from './http'
import type { Row } from './store'

/** What lists, filters and switches read as set. */
export const isTrue = (value: unknown) =>
  value === true || value === 1 || value === '1' || value === 'true'

const isSwitch = (value: unknown) => typeof value === 'boolean' || value === 0 || value === 1

interface ListRules<T> {
  /** Fields in which `search` looks. */
  search?: (keyof T & string)[]
  /** Fields to filter by, with the query parameter where its name differs; an empty one means all. */
  filters?: ((keyof T & string) | [field: keyof T & string, parameter: string])[]
  perPage?: number
}

const matches = (value: unknown, wanted: string) =>
  isSwitch(value) ? isTrue(value) === isTrue(wanted) : String(value) === wanted

const plain = (text: unknown) =>
  String(text ?? '')
    .normalize('NFD')
    .replace(/\p{M}/gu, '')
    .replaceAll('đ', 'd')
    .toLowerCase()

/** One page of the rows that the request's query asks for, with its paging. */
export function listPage<T extends Row>(c: Request, rows: T[], rules: ListRules<T> = {}) {
  const query = c.req.query()
  let found = rows
  const search = plain(query.search).trim()
  if (search && rules.search) {
    found = found.filter((row) => rules.search!.some((field) => plain(row[field]).includes(search)))
  }
  for (const filter of rules.filters ?? []) {
    const [field, parameter]: [keyof T, string] = Array.isArray(filter) ? filter : [filter, filter]
    const wanted = query[parameter]
    if (wanted) found = found.filter((row) => matches(row[field], wanted))
  }
  const by = query.sort_by as keyof T | undefined
  if (by && found.some((row) => by in row)) {
    const sign = (query.sort_direction ?? query.sort_order) === 'desc' ? -1 : 1
    const order = new Intl.Collator('vi', { numeric: true }).compare
    found = found.toSorted((a, b) => sign * order(String(a[by] ?? ''), String(b[by] ?? '')))
  }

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
