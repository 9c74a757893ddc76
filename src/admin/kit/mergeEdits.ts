type Fields = Record<string, unknown>

const isObject = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !(value instanceof Blob)

export const isSame = (one: unknown, other: unknown) =>
  JSON.stringify(one) === JSON.stringify(other)

/**
 * Merges the user's edits with the changes that somebody else has made meanwhile. Only lists and objects
 * are merged, such as recordings and translations, also if both people have filled in an empty one. If both
 * have changed the same entry, or the value is a text, the user's edit counts.
 */
export function mergeEdits<Entry>(
  original: Partial<Entry>[],
  edited: Entry[],
  latest: Entry[],
): Entry[]
export function mergeEdits<T>(original: T, edited: T, latest: T): T
export function mergeEdits(original: unknown, edited: unknown, latest: unknown): unknown {
  if (Array.isArray(edited) && Array.isArray(latest)) {
    return mergeLists(Array.isArray(original) ? original : [], edited, latest)
  }
  if (!isObject(edited) || !isObject(latest)) return edited
  const originalFields = isObject(original) ? original : {}
  const merged: Fields = {}
  for (const name of Object.keys({ ...latest, ...edited })) {
    const value = mergeEntry(originalFields[name], edited[name], latest[name])
    if (value !== undefined) merged[name] = value
  }
  return merged
}

const mergeEntry = (original: unknown, edited: unknown, latest: unknown) =>
  isSame(original, edited) ? latest : mergeEdits(original, edited, latest)

const getKey = (item: unknown) => (isObject(item) && item.id) || JSON.stringify(item)
const find = (items: unknown[], item: unknown) =>
  items.find((other) => getKey(other) === getKey(item))

/** Whether the user has added a record to a list. The server gives such a record an id of its own. */
export const hasAddedRecord = (original: unknown, edited: unknown) =>
  Array.isArray(original) &&
  Array.isArray(edited) &&
  edited.some((item) => isObject(item) && find(original, item) === undefined)

function mergeLists(original: unknown[], edited: unknown[], latest: unknown[]) {
  const isNew = (item: unknown) => find(original, item) === undefined
  return [
    ...edited
      .filter((item) => find(latest, item) !== undefined || !isSame(find(original, item), item))
      .map((item) => mergeEntry(find(original, item), item, find(latest, item))),
    ...latest.filter((item) => isNew(item) && find(edited, item) === undefined),
  ]
}
