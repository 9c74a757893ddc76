/** Returns the list with one row moved up (-1) or down (1). */
export function moveRow<T>(list: T[], index: number, offset: -1 | 1): T[] {
  const rows = [...list]
  const [row] = rows.splice(index, 1)
  rows.splice(index + offset, 0, row!)
  return rows
}

/** Returns the rows in the order of these ids. Rows whose ids are missing follow at the end. */
export function sortByIds<Row extends { id: number }>(rows: Row[], ids: number[]): Row[] {
  const places = new Map(ids.map((id, place) => [id, place]))
  const getPlace = ({ id }: Row) => places.get(id) ?? places.size
  return [...rows].sort((a, b) => getPlace(a) - getPlace(b))
}
