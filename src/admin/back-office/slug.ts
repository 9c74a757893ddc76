interface SlugRules {
  /** Removes only the accents of letters such as "ữ". Without this option, the whole letters are removed. */
  foldsAccents?: boolean
  trimsHyphens?: boolean
}

/** Converts a name to the slug for the record's URL. "đ" has no base letter, so it is always removed. */
export function makeSlug(name: string, { foldsAccents, trimsHyphens }: SlugRules = {}): string {
  const text = name.toLowerCase()
  const slug = (foldsAccents ? text.normalize('NFD') : text)
    .replace(/[^a-z0-9\s-]/g, '')
    .replace(/[\s-]+/g, '-')
  return trimsHyphens ? slug.replace(/^-|-$/g, '') : slug
}
