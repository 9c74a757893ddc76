import { users } from '../accounts/accounts'
import type { User } from '../accounts/records'
import { type Body, type Request, idFromPath, invalidFields, notFound } from '../http'
import { type ListRules, paginateRows, normalizeText } from '../lists'
import { fileUrl } from '../media'
import type { Row, Store } from '../store'

/** What the lists and changes share in which administrators correct what learners have. */

export const person = (c: Request, user: User | undefined) =>
  user && { name: user.name, email: user.email, avatar: fileUrl(c, user.avatar) }

export function userAt(c: Request, store: Store) {
  const user = users(store).get(idFromPath(c, 'user'))
  if (!user) throw notFound()
  return user
}

export function amountIn(body: Body, field = 'amount', least = 0) {
  const amount = Number(body[field])
  if (!Number.isInteger(amount) || amount < least)
    throw invalidFields({ [field]: ['Số không hợp lệ'] })
  return amount
}

export const within = (number: number, from: string | undefined, to: string | undefined) =>
  number >= Number(from || -Infinity) && number <= Number(to || Infinity)

interface OfLearner extends Row {
  user: ReturnType<typeof person>
}

/** One page of what learners have, searched by their names and addresses. */
export function answerList<T extends OfLearner>(c: Request, rows: T[], rules: ListRules<T> = {}) {
  const wanted = normalizeText(c.req.query('search'))
  const found = rows.filter(({ user }) =>
    normalizeText(`${user?.name}\n${user?.email}`).includes(wanted),
  )
  const { data, meta } = paginateRows(c, found, rules)
  return c.json({ data, pagination: meta })
}
