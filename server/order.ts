import { sortByOrder } from './lists'
import type { Row, Table } from './store'

interface OrderedRow extends Row {
  order: number
}

export const lastOrder = (rows: Partial<OrderedRow>[]) =>
  Math.max(0, ...rows.map(({ order }) => order ?? 0))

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
