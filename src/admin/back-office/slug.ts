interface SlugRules {
  /** Letters with accents count as their base letters; without it they are left out. */
  foldsAccents?: boolean
  trimsHyphens?: boolean
}

/** The word that stands for a record in addresses. "đ" has no base letter, so it always goes. */
export function makeSlug(name: string, { foldsAccents, trimsHyphens }: SlugRules = {}): string {
  const text = name.toLowerCase()
  const slug = (foldsAccents ? text.normalize('NFD') : text)
    .replace(/[^a-z0-9\s-]/g, '')
    .replace(/[\s-]+/g, '-')
  return trimsHyphens ? slug.replace(/^-|-$/g, '') : slug
}
