import { sortByOrder } from './lists'
import type { Row, Table } from './store'

interface OrderedRow extends Row {
  order: number
}

export const lastOrder = (rows: { order: number }[]) =>
  Math.max(0, ...rows.map(({ order }) => order))

/**
 * Stores new orders. Each row gets its own whole number: if two rows have the same order, the later one moves back. A row
 * between the second and the third can have 2.5.
 */
export function storeOrders(
  table: Pick<Table<OrderedRow>, 'get' | 'update'>,
  rows: Pick<OrderedRow, 'id' | 'order'>[],
) {
  let last = 0
  for (const { id, order } of sortByOrder(rows)) {
    last = Math.max(Math.ceil(order), last + 1)
    if (table.get(id)!.order !== last) table.update(id, { order: last })
  }
}

/**
 * Makes room for a row at the place that its new `order` names, and closes the gap at its previous place. `rows` are all
 * rows that have the same parent.
 */
export function moveRow(
  table: Parameters<typeof storeOrders>[0],
  rows: OrderedRow[],
  movedId: number,
  previousOrder = Infinity,
) {
  const places = rows.map(({ id, order }) => {
    if (id === movedId) return { id, order: order - 0.5 } // before the row that has this place
    return { id, order: order > previousOrder ? order - 1 : order }
  })
  storeOrders(table, places)
}
