import {
  type Api,
  type Body,
  type Context,
  readBody,
  idFromPath,
  invalidFieldsError,
  isForm,
  malformedFieldError,
  notFound,
  readOptionalTexts,
  parseJson,
  rowFromPath,
} from './http'
import { type ListRules, selectRows, isTrue, paginateRows } from './lists'
import { storeFile } from './media'
import { lastOrder, moveRow } from './order'
import type { Fields, Row, Table } from './store'

interface ResourceRules<T extends Row> extends ListRules<T> {
  /**
   * The response's field for the pagination data of a list. With "top", the response contains this data beside `data`.
   * Default: "none" if there is a `parent`, or else "meta".
   */
  paging?: 'meta' | 'pagination' | 'top' | 'none'
  /** The parent record. Its id is `:parent` in the path, or else the value of the field that `key` names. */
  parent?: { table: Pick<Table<Row>, 'get' | 'owns'>; key: keyof T & string }
  /** Whether each row has its own place, `order`, among the rows of its parent. Default: `hasOrderField`. */
  hasPlace?: boolean
  required?: (keyof T & string)[]
  /** Numbers that forms send as text. */
  numbers?: (keyof T & string)[]
  switches?: (keyof T & string)[]
  json?: string[]
  /** Array fields. A form can't send an empty array, so a missing one is stored as empty. */
  lists?: string[]
  /** Returns the initial values for a new record. */
  defaults?: () => Partial<T>
  /** Returns fields that depend on other fields or on the signed-in user, such as a slug. */
  deriveFields?: (row: T, old: T | undefined, c: Context) => Partial<T>
  /** Stores fields that aren't part of the row itself. Each function runs after the row has been saved. */
  saveSeparately?: Record<string, (row: T, sent: unknown, c: Context) => void>
  /** Turns a row into the object that is sent to the client. */
  toResponse?: (row: T, c: Context) => object
  /** Throws an error if the record must not be deleted. */
  beforeDelete?: (row: T) => void
}

/** Stores all files in a value and replaces them by their paths. Drops empty files, which mean that none was chosen. */
async function storeFiles(input: unknown, folder: string): Promise<unknown> {
  if (input instanceof File) return storeFile(input, folder)
  if (Array.isArray(input)) return Promise.all(input.map((item) => storeFiles(item, folder)))
  if (typeof input !== 'object' || !input) return input
  const fields = Object.entries(input).filter(([, value]) => !(value instanceof File) || value.size)
  return Object.fromEntries(
    await Promise.all(fields.map(async ([name, value]) => [name, await storeFiles(value, folder)])),
  )
}

/** Matches the names of all fields, in any record, that contain the path of a stored file. */
const fileField = /(^|_)(path|file|image|audio|thumbnail|screenshot)(_en|_vi)?$/

function parseJsonText(name: string, text: string): unknown {
  try {
    return text ? parseJson(text) : null
  } catch {
    throw malformedFieldError(name)
  }
}

/**
 * Adds the usual endpoints for one kind of record: to list, read, create, update and delete records, and to toggle
 * `is_active` and `is_default`. An update changes only the fields that were sent. To replace one of these endpoints,
 * define your own before this call.
 */
export function addResource<T extends Row>(
  api: Api,
  path: string,
  table: Table<T>,
  rules: ResourceRules<T> = {},
) {
  const {
    parent,
    paging = parent ? 'none' : 'meta',
    hasPlace = rules.hasOrderField,
    toResponse = (row) => row,
    saveSeparately = {},
  } = rules
  const listPath = path.replace(':parent', ':parent{[0-9]+}')
  const recordPath = `${listPath}/:id{[0-9]+}`
  const folder = path.split('/').at(-1)!
  const numbers: string[] = [...(rules.numbers ?? [])]
  if (hasPlace) numbers.push('order')
  if (parent) {
    numbers.push(parent.key)
    parent.table.owns(table, parent.key)
  }
  // Accept only text in these fields: one record with another type could break the list for everybody.
  const textFields = [...(rules.required ?? []), ...(rules.search ?? [])].filter(
    (name) => !numbers.includes(name) && !rules.lists?.includes(name),
  )

  /**
   * Refuses file paths that the record doesn't have yet. Otherwise, a client could read any file by its path. Objects that
   * aren't saved separately, such as a JSON setting, can contain any field: nothing reads a file by them.
   */
  function checkPaths(sent: object, old?: T, isNested = false) {
    for (const [name, value] of Object.entries(sent)) {
      if (rules.json?.includes(name) || !value || value instanceof File) continue
      if (fileField.test(name)) {
        if (!Object.values(old ?? {}).includes(value)) throw malformedFieldError(name)
      } else if (typeof value === 'object' && (isNested || name in saveSeparately)) {
        checkPaths(value, old, true)
      }
    }
  }

  async function readFields(c: Context, old?: T): Promise<Body> {
    const body = await readBody(c)
    checkPaths(body, old)
    const fields = (await storeFiles(body, folder)) as Body
    delete fields.id
    if (isForm(c)) for (const name of rules.lists ?? []) fields[name] ??= []
    const parentId = c.req.param('parent')
    if (parent && parentId) fields[parent.key] = parentId
    for (const name of numbers) {
      // Forms can send a missing value as the text "null".
      if (fields[name] === '' || fields[name] === 'null') fields[name] = null
      if (fields[name] == null) continue
      fields[name] = Number(fields[name])
      if (!Number.isFinite(fields[name])) throw malformedFieldError(name)
    }
    readOptionalTexts(fields, ...textFields)
    for (const name of rules.switches ?? []) {
      if (fields[name] !== undefined) fields[name] = isTrue(fields[name])
    }
    for (const name of rules.json ?? []) {
      const text = fields[name]
      if (typeof text === 'string') fields[name] = parseJsonText(name, text)
    }
    return fields
  }

  function checkRequired(row: Body) {
    const missing = (rules.required ?? []).filter((name) => !String(row[name] ?? '').trim())
    if (missing.length) {
      throw invalidFieldsError(
        Object.fromEntries(missing.map((name) => [name, [`Trường ${name} là bắt buộc`]])),
      )
    }
  }

  /** Returns all rows, or only those of the parent if the path contains one. */
  function readRows(c: Context): T[] {
    if (!parent || !c.req.param('parent')) return table.all()
    const { id } = rowFromPath(c, parent.table, 'parent')
    return table.filter((row) => row[parent.key] === id)
  }
  const findRow = (c: Context) => {
    const row = readRows(c).find(({ id }) => id === idFromPath(c))
    if (!row) throw notFound()
    return row
  }

  type OrderedRow = T & { order: number }
  const siblingsOf = (row: Body) =>
    table.filter((other) => !parent || other[parent.key] === row[parent.key]) as OrderedRow[]

  function save(c: Context, sent: Body, old?: T): T {
    const updated_at = new Date().toISOString()
    const initial = old ?? { created_at: updated_at, ...rules.defaults?.() }
    const row = { ...initial, ...sent, updated_at } as Body
    for (const name of Object.keys(saveSeparately)) delete row[name]
    if (parent && row[parent.key] != null && !parent.table.get(row[parent.key] as number)) {
      throw notFound()
    }
    checkRequired(row)
    const siblings = siblingsOf(row)
    const previousOrder = siblings.find(({ id }) => id === old?.id)?.order
    if (hasPlace) {
      // Forms send 0 or nothing when no position was entered. A new row then comes last, and an existing row stays.
      row.order ||= previousOrder ?? lastOrder(siblings) + 1
    }
    Object.assign(row, rules.deriveFields?.(row as unknown as T, old, c))
    const { id } = old
      ? table.update(old.id, row as Partial<T>)!
      : table.insert(row as unknown as Fields<T>)
    if (hasPlace && row.order !== previousOrder) {
      moveRow(table as Table<OrderedRow>, siblingsOf(row), id, previousOrder)
    }
    for (const [name, saveField] of Object.entries(saveSeparately)) {
      if (sent[name] !== undefined) saveField(table.get(id)!, sent[name], c)
    }
    return table.get(id)!
  }

  api.get(listPath, (c) => {
    const rows = readRows(c)
    if (paging === 'none') {
      return c.json({ data: selectRows(c, rows, rules).map((row) => toResponse(row, c)) })
    }
    const { data, meta } = paginateRows(c, rows, rules)
    const records = data.map((row) => toResponse(row, c))
    return c.json(paging === 'top' ? { ...meta, data: records } : { data: records, [paging]: meta })
  })

  api.post(listPath, async (c) =>
    c.json({ data: toResponse(save(c, await readFields(c)), c) }, 201),
  )

  api.get(recordPath, (c) => c.json({ data: toResponse(findRow(c), c) }))

  // The client updates some records with PUT and others with POST.
  api.on(['PUT', 'POST'], recordPath, async (c) => {
    const sent = await readFields(c, findRow(c))
    return c.json({ data: toResponse(save(c, sent, findRow(c)), c) })
  })

  const addSwitch = (action: string, name: string) =>
    api.on(['PATCH', 'POST'], `${recordPath}/${action}`, (c) => {
      const row = findRow(c)
      return c.json({ data: toResponse(save(c, { [name]: !row[name as keyof T] }, row), c) })
    })
  addSwitch('toggle-active', 'is_active')
  addSwitch('toggle-status', 'is_active')
  addSwitch('toggle-default', 'is_default')

  api.delete(recordPath, (c) => {
    const row = findRow(c)
    rules.beforeDelete?.(row)
    table.remove(row.id)
    return c.json({ message: 'Đã xóa' })
  })
}
