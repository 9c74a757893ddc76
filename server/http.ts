import type { Context, Hono } from 'hono'
import type { ContentfulStatusCode } from 'hono/utils/http-status'
import type { User } from './accounts/records'
import type { Store } from './store'

export interface Env {
  Variables: { user: User | undefined }
}
export type Api = Hono<Env>
export type Request = Context<Env>

/** This server's address, for links in mails: the name that a request came under is the sender's choice. */
export const reached = { at: 'http://localhost:3000' }

/**
 * What a feature adds: its first records and its endpoints, sorted by who may call them. Those of `site`
 * stand outside the API.
 */
export interface Feature {
  name: string
  seed?: (store: Store) => void
  routes: (to: Record<'open' | 'learner' | 'admin' | 'site', Api>, store: Store) => void
}

/** A refusal as the client expects it. */
export class Refusal extends Error {
  constructor(
    readonly status: ContentfulStatusCode,
    message: string,
    readonly more: { errors?: Record<string, string[]>; [field: string]: unknown } = {},
  ) {
    super(message)
  }
}

export const invalid = (errors: Record<string, string[]>) =>
  new Refusal(422, Object.values(errors)[0]![0]!, { errors })

export const malformed = (name: string) => invalid({ [name]: [`Trường ${name} không hợp lệ`] })

export const notFound = (message = 'Không tìm thấy dữ liệu') => new Refusal(404, message)

export function answerFailure(error: Error, c: Request) {
  if (error instanceof Refusal) {
    return c.json({ message: error.message, ...error.more }, error.status)
  }
  console.error(error)
  return c.json({ message: 'Lỗi máy chủ' }, 500)
}

/** The signed-in user of an endpoint that demands one. */
export const userOf = (c: Request) => c.get('user')!

/** Refuses whoever isn't an administrator. */
export function checkAdmin(c: Request) {
  if (userOf(c).role !== 'admin') throw new Refusal(403, 'Bạn không có quyền truy cập')
}

/** The id in the path; anything but a whole number names no record. */
export function idOf(c: Request, name = 'id'): number {
  const id = Number(c.req.param(name))
  if (!Number.isInteger(id)) throw notFound()
  return id
}

/** More than any record needs. What is nested without end can be read and stored, but never be sent again. */
const deepest = 50

const isWithin = (levels: number, value: unknown): boolean =>
  typeof value !== 'object' ||
  !value ||
  (levels > 0 && Object.values(value).every((part) => isWithin(levels - 1, part)))

export function parseJson(text: string): unknown {
  const value: unknown = JSON.parse(text)
  if (!isWithin(deepest, value)) throw new Refusal(422, 'Dữ liệu có quá nhiều cấp')
  return value
}

type Value = string | File | Value[] | { [key: string]: Value }
export type Body = Record<string, unknown>

/** Puts "items[0][id]" where it belongs. */
function place(body: Record<string, Value>, name: string, value: string | File) {
  const keys = name.replaceAll(']', '').split('[')
  if (keys.length > deepest) throw malformed(keys[0]!)
  let at: Record<string, Value> = body
  for (const [i, key] of keys.entries()) {
    // A far place in a list, or its length, would have the server walk all that lies before.
    if (Array.isArray(at) && !/^\d{0,4}$/.test(key)) throw malformed(name)
    if (i === keys.length - 1) at[key] = value
    else {
      // Not "??=": a field named "constructor" would reach what all objects share.
      if (!Object.hasOwn(at, key)) at[key] = /^\d*$/.test(keys[i + 1]!) ? [] : {}
      at = at[key] as Record<string, Value>
    }
  }
}

export const isForm = (c: Request) => Boolean(c.req.header('Content-Type')?.includes('form'))

/** The fields sent, as JSON or as a form. */
export async function bodyOf(c: Request): Promise<Body> {
  if (isForm(c)) {
    const body: Record<string, Value> = Object.create(null)
    for (const [name, value] of await c.req.formData()) place(body, name, value)
    return body
  }
  const text = await c.req.text()
  return text ? (parseJson(text) as Body) : {}
}

/** The required text fields of a body; a missing one is refused by its name. */
export function texts<Name extends string>(body: Body, ...names: Name[]): Record<Name, string> {
  const missing = names.filter((name) => typeof body[name] !== 'string' || !body[name].trim())
  if (missing.length) {
    throw invalid(Object.fromEntries(missing.map((name) => [name, [`Trường ${name} là bắt buộc`]])))
  }
  return body as Record<Name, string>
}

/** The text fields of a body that may be left out; anything but a text is refused. */
export function optionalTexts<Name extends string>(
  body: Body,
  ...names: Name[]
): Partial<Record<Name, string>> {
  const wrong = names.find((name) => body[name] != null && typeof body[name] !== 'string')
  if (wrong) throw malformed(wrong)
  return Object.fromEntries(names.map((name) => [name, body[name] ?? undefined])) as Partial<
    Record<Name, string>
  >
}
