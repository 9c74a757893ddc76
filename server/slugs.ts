import { plain } from './lists'
import type { Row, Table } from './store'

interface Addressed extends Row {
  slug: string
}

/**
 * A free slug for a new record: "gia-dinh" for "Gia đình", or "gia-dinh-2" where that is taken. `reserved`
 * are those that pages have. Names in other scripts leave nothing to make one of.
 */
export function newSlug(
  table: Pick<Table<Addressed>, 'find'>,
  name: unknown,
  reserved: string[] = [],
): string {
  const wanted =
    plain(name)
      .replace(/[^a-z0-9]+/g, '-')
      .replace(/^-|-$/g, '') || 'muc'
  const isTaken = (slug: string) =>
    reserved.includes(slug) || table.find((row) => row.slug === slug)
  let slug = wanted
  for (let i = 2; isTaken(slug); i += 1) slug = `${wanted}-${i}`
  return slug
}
