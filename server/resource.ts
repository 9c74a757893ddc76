import { type Api, type Body, type Request, bodyOf, idOf, invalid, notFound } from './http'
import { isTrue, listPage } from './lists'
import type { Fields, Row, Table } from './store'

interface ResourceRules<T extends Row> extends NonNullable<Parameters<typeof listPage<T>>[2]> {
  /** Where a list answer carries its paging: under this name, or beside the rows. */
  paging?: 'meta' | 'pagination' | 'top'
  required?: (keyof T & string)[]
  /** Fields that forms send as text. */
  numbers?: (keyof T & string)[]
  switches?: (keyof T & string)[]
  /** What a new record starts with. */
  defaults?: () => Partial<T>
  /** Puts derived fields into a row on its way out. */
  show?: (row: T) => object
  /** Refuses to delete a record by throwing. */
  beforeDelete?: (row: T) => void
}

/**
 * The plain endpoints of one kind of record: list, read, create, update, delete and its switches. Ids are
 * numbers, so a path such as "stats" beside them never counts as one.
 */
export function resource<T extends Row>(
  api: Api,
  path: string,
  table: Table<T>,
  rules: ResourceRules<T> = {},
) {
  const { paging = 'meta', show = (row) => row } = rules
  const one = `${path}/:id{[0-9]+}`

  function fieldsOf(body: Body): Partial<T> {
    const fields: Record<string, unknown> = { ...body }
    delete fields.id
    for (const name of rules.numbers ?? []) {
      if (fields[name] === '') fields[name] = null
      if (fields[name] != null) fields[name] = Number(fields[name])
    }
    for (const name of rules.switches ?? []) {
      if (fields[name] !== undefined) fields[name] = isTrue(fields[name])
    }
    return fields as Partial<T>
  }

  const missing = (row: Partial<T>) =>
    (rules.required ?? []).filter((name) => !String(row[name] ?? '').trim())
  const check = (row: Partial<T>) => {
    const names = missing(row)
    if (names.length) {
      throw invalid(Object.fromEntries(names.map((name) => [name, [`Trường ${name} là bắt buộc`]])))
    }
  }
  const found = (c: Request) => {
    const row = table.get(idOf(c))
    if (!row) throw notFound()
    return row
  }

  api.get(path, (c) => {
    const { data, meta } = listPage(c, table.all(), rules)
    const rows = data.map(show)
    return c.json(paging === 'top' ? { ...meta, data: rows } : { data: rows, [paging]: meta })
  })

  api.post(path, async (c) => {
    const now = { created_at: new Date().toISOString() }
    const row = { ...now, ...rules.defaults?.(), ...fieldsOf(await bodyOf(c)) }
    check(row)
    return c.json({ data: show(table.insert(row as unknown as Fields<T>)) }, 201)
  })

  api.get(one, (c) => c.json({ data: show(found(c)) }))

  // Some records are updated by POST and some by PUT; a switch goes by POST or PATCH.
  api.on(['PUT', 'POST'], one, async (c) => {
    const row = found(c)
    const changes = fieldsOf(await bodyOf(c))
    check({ ...row, ...changes })
    return c.json({ data: show(table.update(row.id, changes)!) })
  })

  const toggle = (name: string) => (c: Request) => {
    const row = found(c)
    const changes = { [name]: !row[name as keyof T] } as Partial<T>
    return c.json({ data: show(table.update(row.id, changes)!) })
  }
  api.on(['PATCH', 'POST'], `${one}/toggle-active`, toggle('is_active'))
  api.on(['PATCH', 'POST'], `${one}/toggle-default`, toggle('is_default'))

  api.delete(one, (c) => {
    const row = found(c)
    rules.beforeDelete?.(row)
    table.remove(row.id)
    return c.json({ message: 'Đã xóa' })
  })
}
