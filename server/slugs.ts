import { normalizeText } from './lists'
import type { Row, Table } from './store'

interface RowWithSlug extends Row {
  slug: string
}

/**
 * Returns an unused slug for a new record: "gia-dinh" for "Gia đình", or "gia-dinh-2" if the first one is taken.
 * `reserved` lists slugs that pages use. Names without Latin letters lead to the slug "muc" ("item").
 */
export function newSlug(
  table: Pick<Table<RowWithSlug>, 'find'>,
  name: unknown,
  reserved: string[] = [],
): string {
  const baseSlug =
    normalizeText(name)
      .replace(/[^a-z0-9]+/g, '-')
      .replace(/^-|-$/g, '') || 'muc'
  const isTaken = (slug: string) =>
    reserved.includes(slug) || table.find((row) => row.slug === slug)
  let slug = baseSlug
  for (let i = 2; isTaken(slug); i += 1) slug = `${baseSlug}-${i}`
  return slug
}
