/**
 * Returns whether one of the texts contains the search term. Some devices store a letter and its accent as two
 * characters, so the accents are brought into the same form first.
 */
export function matchesSearch(search: string, texts: (string | null | undefined)[]) {
  const term = search.normalize().toLowerCase()
  return texts.some((text) => text?.normalize().toLowerCase().includes(term))
}
