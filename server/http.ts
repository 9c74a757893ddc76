import type { Context as HonoContext, Hono } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import type { User } from './accounts/records'
import type { Row, Store, Table } from './store'

export interface Env {
  Variables: { user: User | undefined }
}
export type Api = Hono<Env>
export type Context = HonoContext<Env>

/** The local server's address for links in mails. The `Host` header isn't safe, because the sender chooses it. */
export const ownAddress = { url: 'http://localhost:3000' }

/**
 * The initial records and the endpoints of a feature. The endpoints are grouped by who may call them. Those of
 * `site` are outside `/api`.
 */
export interface Feature {
  name: string
  seed?: (store: Store) => void
  routes: (to: Record<'open' | 'learner' | 'admin' | 'site', Api>, store: Store) => void
}

/** Throw this error to refuse a request with a status and a message for the user. */
export class Refusal extends Error {
  constructor(
    readonly status: ContentfulStatusCode,
    message: string,
    readonly extraFields: { errors?: Record<string, string[]>; [field: string]: unknown } = {},
  ) {
    super(message)
  }
}

export const invalidFieldsError = (errors: Record<string, string[]>) =>
  new Refusal(422, Object.values(errors)[0]![0]!, { errors })

export const malformedFieldError = (name: string) =>
  invalidFieldsError({ [name]: [`Trường ${name} không hợp lệ`] })

export const notFound = (message = 'Không tìm thấy dữ liệu') => new Refusal(404, message)

export function respondToError(error: Error, c: Context) {
  if (error instanceof Refusal) {
    return c.json({ message: error.message, ...error.extraFields }, error.status)
  }
  console.error(error)
  return c.json({ message: 'Lỗi máy chủ' }, 500)
}

/** Returns the signed-in user. Only endpoints that require a sign-in can call this. */
export const signedInUser = (c: Context) => c.get('user')!

export function checkAdmin(c: Context) {
  if (signedInUser(c).role !== 'admin') throw new Refusal(403, 'Bạn không có quyền truy cập')
}

/** Reads an id from the path. An id that isn't a whole number leads to a 404 response. */
export function idFromPath(c: Context, name = 'id'): number {
  const id = Number(c.req.param(name))
  if (!Number.isInteger(id)) throw notFound()
  return id
}

/** Returns the row whose id is in the path. If there is none, the response is a 404. */
export function rowFromPath<T extends Row>(
  c: Context,
  table: Pick<Table<T>, 'get'>,
  name?: string,
): T {
  const row = table.get(idFromPath(c, name))
  if (!row) throw notFound()
  return row
}

/**
 * Returns the row whose id is in the path. If the row is switched off, only administrators can open it: they can still
 * choose it for a lesson, and try it.
 */
export function activeRowFromPath<T extends Row & { is_active: boolean }>(
  c: Context,
  table: Pick<Table<T>, 'get'>,
): T {
  const row = rowFromPath(c, table)
  if (!row.is_active && signedInUser(c).role !== 'admin') throw notFound()
  return row
}

/** Limits nested values: `JSON.parse` reads thousands of levels, but `JSON.stringify` fails on them later. */
const maxDepth = 50

const isWithinDepth = (levels: number, value: unknown): boolean =>
  typeof value !== 'object' ||
  !value ||
  (levels > 0 && Object.values(value).every((part) => isWithinDepth(levels - 1, part)))

export function parseJson(text: string): unknown {
  const value: unknown = JSON.parse(text)
  if (!isWithinDepth(maxDepth, value)) throw new Refusal(422, 'Dữ liệu có quá nhiều cấp')
  return value
}

type Value = string | File | Value[] | { [key: string]: Value }
export type Body = Record<string, unknown>

/** Stores a form field with a name such as "items[0][id]" in nested arrays and objects. */
function setNestedField(body: Record<string, Value>, name: string, value: string | File) {
  const keys = name.replaceAll(']', '').split('[')
  if (keys.length > maxDepth) throw malformedFieldError(keys[0]!)
  let target: Record<string, Value> = body // later a nested object or array
  for (const [i, key] of keys.entries()) {
    const nextKey = keys[i + 1]
    const isSmallIndex = /^\d{0,4}$/.test(key)
    // Refuse large indexes and the key "length": an array with billions of empty items would block the server.
    if (Array.isArray(target) && !isSmallIndex) throw malformedFieldError(name)
    if (nextKey === undefined) {
      target[key] = value
      return
    }
    const isArray = /^\d*$/.test(nextKey)
    // "??=" would also find inherited properties: a field named "constructor" could then change all objects.
    if (!Object.hasOwn(target, key)) target[key] = isArray ? [] : {}
    target = target[key] as Record<string, Value>
  }
}

export const isForm = (c: Context) => Boolean(c.req.header('Content-Type')?.includes('form'))

/** Reads the request's fields from JSON or from a form. */
export async function readBody(c: Context): Promise<Body> {
  if (isForm(c)) {
    const body: Record<string, Value> = Object.create(null)
    for (const [name, value] of await c.req.formData()) setNestedField(body, name, value)
    return body
  }
  const text = await c.req.text()
  return text ? (parseJson(text) as Body) : {}
}

/** Returns the body if all these fields contain text. Otherwise, refuses the request with an error for each field. */
export function readRequiredTexts<Name extends string>(
  body: Body,
  ...names: Name[]
): Record<Name, string> {
  const missing = names.filter((name) => typeof body[name] !== 'string' || !body[name].trim())
  if (missing.length) {
    throw invalidFieldsError(
      Object.fromEntries(missing.map((name) => [name, [`Trường ${name} là bắt buộc`]])),
    )
  }
  return body as Record<Name, string>
}

/** Returns these fields of the body. They can be missing, but a value that isn't text is refused. */
export function readOptionalTexts<Name extends string>(
  body: Body,
  ...names: Name[]
): Partial<Record<Name, string>> {
  const invalidName = names.find((name) => body[name] != null && typeof body[name] !== 'string')
  if (invalidName) throw malformedFieldError(invalidName)
  return Object.fromEntries(names.map((name) => [name, body[name] ?? undefined])) as Partial<
    Record<Name, string>
  >
}
