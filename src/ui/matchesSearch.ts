/** Removes accents and capitals, so that a search for "gia dinh" also finds "Gia đình". */
const normalizeText = (text: string) =>
  text.normalize('NFD').replace(/\p{M}/gu, '').toLowerCase().replaceAll('đ', 'd')

/** Returns whether one of the texts contains the search term. */
export function matchesSearch(search: string, texts: (string | null | undefined)[]) {
  const term = normalizeText(search)
  return texts.some((text) => text != null && normalizeText(text).includes(term))
}
