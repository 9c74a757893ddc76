import {
  type Api,
  type Body,
  type Request,
  bodyOf,
  idOf,
  invalid,
  isForm,
  malformed,
  notFound,
  optionalTexts,
  parseJson,
} from './http'
import { type ListRules, chosenRows, isTrue, listPage } from './lists'
import { keepFile } from './media'
import type { Fields, Row, Table } from './store'

interface ResourceRules<T extends Row> extends ListRules<T> {
  /** Where a list carries its paging: under this name, beside the rows, or nowhere, as lists below a parent. */
  paging?: 'meta' | 'pagination' | 'top' | 'none'
  /** The record above. Its id stands in the path as ":parent", or comes in the field `key`. */
  parent?: { table: Pick<Table<Row>, 'get' | 'owns'>; key: keyof T & string }
  required?: (keyof T & string)[]
  /** Fields that forms send as text. */
  numbers?: (keyof T & string)[]
  switches?: (keyof T & string)[]
  json?: string[]
  /** Lists that a form sends item by item: an emptied one isn't there at all. */
  lists?: string[]
  /** What a new record starts with. */
  defaults?: () => Partial<T>
  /** Fields that follow from the others or from who asks, such as a slug. A new record has no `old` one. */
  complete?: (row: T, old: T | undefined, c: Request) => Partial<T>
  /** Fields kept as records of their own: what stores each that was sent, once this record has its id. */
  parts?: Record<string, (row: T, sent: unknown, c: Request) => void>
  /** Puts derived fields into a row on its way out. */
  show?: (row: T, c: Request) => object
  /** Refuses to delete a record by throwing. */
  beforeDelete?: (row: T) => void
}

/** Keeps the files in what was sent and puts their stored paths there. An empty one was never chosen. */
async function withPaths(sent: unknown, folder: string): Promise<unknown> {
  if (sent instanceof File) return keepFile(sent, folder)
  if (Array.isArray(sent)) return Promise.all(sent.map((item) => withPaths(item, folder)))
  if (typeof sent !== 'object' || !sent) return sent
  const fields = Object.entries(sent).filter(([, value]) => !(value instanceof File) || value.size)
  return Object.fromEntries(
    await Promise.all(fields.map(async ([name, value]) => [name, await withPaths(value, folder)])),
  )
}

/** The fields that hold a stored file's path, by the names that all records give them. */
const fileField = /(^|_)(path|file|image|audio|thumbnail|screenshot)(_en|_vi)?$/

function parsed(name: string, text: string): unknown {
  try {
    return text ? parseJson(text) : null
  } catch {
    throw malformed(name)
  }
}

/**
 * The plain endpoints of one kind of record: list, read, create, update, delete and its switches. Ids are
 * numbers, so a path such as "stats" beside them never counts as one. An endpoint that answers differently
 * is written before this call. A field that isn't sent stays as it is.
 */
export function resource<T extends Row>(
  api: Api,
  path: string,
  table: Table<T>,
  rules: ResourceRules<T> = {},
) {
  const { parent, paging = parent ? 'none' : 'meta', show = (row) => row, parts = {} } = rules
  const all = path.replace(':parent', ':parent{[0-9]+}')
  const one = `${all}/:id{[0-9]+}`
  const folder = path.split('/').at(-1)!
  const numbers: string[] = [...(rules.numbers ?? [])]
  if (rules.ordered) numbers.push('order')
  if (parent) {
    numbers.push(parent.key)
    parent.table.owns(table, parent.key)
  }
  // Lists read them as texts, and a single one that is none would fail them for everybody.
  const textNames = [...(rules.required ?? []), ...(rules.search ?? [])].filter(
    (name) => !numbers.includes(name) && !rules.lists?.includes(name),
  )

  /** Paths come from the server alone: a sent one must be the record's own already. Free JSON may hold any. */
  function checkPaths(sent: object, old?: T) {
    for (const [name, value] of Object.entries(sent)) {
      if (rules.json?.includes(name) || !value || value instanceof File) continue
      if (fileField.test(name)) {
        if (!Object.values(old ?? {}).includes(value)) throw malformed(name)
      } else if (typeof value === 'object') checkPaths(value, old)
    }
  }

  async function fieldsOf(c: Request, old?: T): Promise<Body> {
    const body = await bodyOf(c)
    checkPaths(body, old)
    const fields = (await withPaths(body, folder)) as Body
    delete fields.id
    if (isForm(c)) for (const name of rules.lists ?? []) fields[name] ??= []
    const above = c.req.param('parent')
    if (parent && above) fields[parent.key] = above
    for (const name of numbers) {
      // What a form lacks can come as the text "null".
      if (fields[name] === '' || fields[name] === 'null') fields[name] = null
      if (fields[name] == null) continue
      fields[name] = Number(fields[name])
      if (!Number.isFinite(fields[name])) throw malformed(name)
    }
    optionalTexts(fields, ...textNames)
    for (const name of rules.switches ?? []) {
      if (fields[name] !== undefined) fields[name] = isTrue(fields[name])
    }
    for (const name of rules.json ?? []) {
      const text = fields[name]
      if (typeof text === 'string') fields[name] = parsed(name, text)
    }
    return fields
  }

  function check(row: Body) {
    const names = (rules.required ?? []).filter((name) => !String(row[name] ?? '').trim())
    if (names.length) {
      throw invalid(Object.fromEntries(names.map((name) => [name, [`Trường ${name} là bắt buộc`]])))
    }
  }

  /** The rows that the path is about: below a parent only the parent's. */
  function readRows(c: Request): T[] {
    if (!parent || !c.req.param('parent')) return table.all()
    const above = idOf(c, 'parent')
    if (!parent.table.get(above)) throw notFound()
    return table.filter((row) => row[parent.key] === above)
  }
  const found = (c: Request) => {
    const row = readRows(c).find(({ id }) => id === idOf(c))
    if (!row) throw notFound()
    return row
  }

  function lastPlace(row: Body) {
    const beside = table.filter((other) => !parent || other[parent.key] === row[parent.key])
    return 1 + Math.max(0, ...beside.map((other) => Number((other as Body & T).order) || 0))
  }

  function save(c: Request, sent: Body, old?: T): T {
    const updated_at = new Date().toISOString()
    const start = old ?? { created_at: updated_at, ...rules.defaults?.() }
    const row = { ...start, ...sent, updated_at } as Body
    for (const name of Object.keys(parts)) delete row[name]
    if (parent && row[parent.key] != null && !parent.table.get(row[parent.key] as number)) {
      throw notFound()
    }
    check(row)
    if (rules.ordered) {
      // 0 is what forms begin with, not a place.
      const place = row.order === 0 ? old && (old as Body & T).order : row.order
      row.order = place || lastPlace(row)
    }
    Object.assign(row, rules.complete?.(row as unknown as T, old, c))
    const { id } = old
      ? table.update(old.id, row as Partial<T>)!
      : table.insert(row as unknown as Fields<T>)
    for (const [name, keep] of Object.entries(parts)) {
      if (sent[name] !== undefined) keep(table.get(id)!, sent[name], c)
    }
    return table.get(id)!
  }

  api.get(all, (c) => {
    const rows = readRows(c)
    if (paging === 'none') {
      return c.json({ data: chosenRows(c, rows, rules).map((row) => show(row, c)) })
    }
    const { data, meta } = listPage(c, rows, rules)
    const shown = data.map((row) => show(row, c))
    return c.json(paging === 'top' ? { ...meta, data: shown } : { data: shown, [paging]: meta })
  })

  api.post(all, async (c) => c.json({ data: show(save(c, await fieldsOf(c)), c) }, 201))

  api.get(one, (c) => c.json({ data: show(found(c), c) }))

  // Some records are updated by POST and some by PUT; a switch goes by POST or PATCH.
  api.on(['PUT', 'POST'], one, async (c) => {
    const sent = await fieldsOf(c, found(c))
    return c.json({ data: show(save(c, sent, found(c)), c) })
  })

  const toggle = (action: string, name: string) =>
    api.on(['PATCH', 'POST'], `${one}/${action}`, (c) => {
      const row = found(c)
      return c.json({ data: show(save(c, { [name]: !row[name as keyof T] }, row), c) })
    })
  toggle('toggle-active', 'is_active')
  toggle('toggle-status', 'is_active')
  toggle('toggle-default', 'is_default')

  api.delete(one, (c) => {
    const row = found(c)
    rules.beforeDelete?.(row)
    table.remove(row.id)
    return c.json({ message: 'Đã xóa' })
  })
}
