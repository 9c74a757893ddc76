import { sortByOrder } from './lists'
import type { Row, Table } from './store'

interface OrderedRow extends Row {
  order: number
}

export const lastOrder = (rows: Partial<OrderedRow>[]) =>
  Math.max(0, ...rows.map(({ order }) => order ?? 0))

/** Numbers the rows from 1 without changing their order. A new row between the second and the third can have 2.5. */
export function numberRows(table: Pick<Table<OrderedRow>, 'update'>, rows: OrderedRow[]) {
  for (const [i, { id, order }] of sortByOrder(rows).entries()) {
    if (order !== i + 1) table.update(id, { order: i + 1 })
  }
}
