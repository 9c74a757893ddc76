import { users } from '../accounts/accounts'
import type { User } from '../accounts/records'
import { type Body, type Context, invalidFieldsError, rowFromPath } from '../http'
import { type ListRules, paginateRows, normalizeText } from '../lists'
import { fileUrl } from '../media'
import type { Row, Store } from '../store'

/** Helpers for the admin endpoints that correct coins, points and check-ins. */

export const toUserSummary = (c: Context, user: User | undefined) =>
  user && { name: user.name, email: user.email, avatar: fileUrl(c, user.avatar) }

export const userFromPath = (c: Context, store: Store) => rowFromPath(c, users(store), 'user')

export function readAmount(body: Body, field = 'amount', minimum = 0) {
  const amount = Number(body[field])
  if (!Number.isInteger(amount) || amount < minimum)
    throw invalidFieldsError({ [field]: ['Số không hợp lệ'] })
  return amount
}

export const isBetween = (number: number, from: string | undefined, to: string | undefined) =>
  number >= Number(from || -Infinity) && number <= Number(to || Infinity)

interface RowWithUser extends Row {
  user: ReturnType<typeof toUserSummary>
}

/** Returns the rows of the users whose name or email address contains the search text. */
export function searchByUser<T extends { user?: { name: string; email: string } }>(
  c: Context,
  rows: T[],
): T[] {
  const searchText = normalizeText(c.req.query('search'))
  // An address must match from its beginning: "an@example.com" isn't "lan@example.com".
  const wanted = searchText.indexOf('@') > 0 ? `\n${searchText}` : searchText
  return rows.filter(({ user }) =>
    `\n${normalizeText(user?.name)}\n${normalizeText(user?.email)}`.includes(wanted),
  )
}

/** Responds with one page of the rows that match the search. */
export function respondWithUserRows<T extends RowWithUser>(
  c: Context,
  rows: T[],
  rules: ListRules<T> = {},
) {
  const { data, meta } = paginateRows(c, searchByUser(c, rows), rules)
  return c.json({ data, pagination: meta })
}
