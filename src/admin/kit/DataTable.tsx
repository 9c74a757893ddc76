import { Fragment, type ReactNode, memo } from 'react'
import { KeepHeight } from '@/ui/KeepHeight'

export interface Column<Row> {
  header: ReactNode
  cell: (row: Row) => ReactNode
  align?: 'right'
  /** Makes the header a button. The page sorts the rows, and says how they are sorted by this column. */
  sort?: { direction?: 'ascending' | 'descending'; onSort: () => void }
}

interface DataTableProps<Row> {
  /** Names the table for a screen reader. */
  label: string
  columns: Column<Row>[]
  rows: Row[]
  /** Stands in place of the rows while they load. */
  loading?: ReactNode
  /** What the table says when it has no rows. */
  empty?: ReactNode
  rowClass?: (row: Row) => string
  /** What stands over the full width below a row, such as its details. */
  below?: (row: Row) => ReactNode
  /** What stands over the full width in a row's place, such as the form that edits it. */
  instead?: (row: Row) => ReactNode
}

/** What is no name, where it stands in the first columns. */
const nameless = /^(id|#|stt|order|thứ tự|time|thời gian|ảnh|hình.*|icon|avatar)?$/i

function look<Row>(column: Column<Row>, columns: Column<Row>[], name?: Column<Row>) {
  const text = column.align === 'right' ? 'text-right whitespace-nowrap' : 'text-left'
  if (column === name) {
    return `${text} sticky left-0 z-1 bg-inherit @max-2xl:max-w-40 @max-2xl:shadow-[1px_0_var(--color-line)]`
  }
  // What is done with a row stays in sight too, where there is room for both.
  const isEnd = column.align === 'right' && column === columns.at(-1)
  return isEnd ? `${text} bg-inherit @2xl:sticky @2xl:right-0 @2xl:z-1` : text
}

interface CellsProps<Row> {
  row: Row
  columns: Column<Row>[]
  name?: Column<Row>
}

/** For long tables: as long as their columns stay the same, a row is drawn anew only when it has changed. */
const Cells = memo(function Cells({ row, columns, name }: CellsProps<unknown>) {
  return columns.map((column, i) => (
    // oxlint-disable-next-line react/no-array-index-key -- columns don't move
    <td
      key={i}
      className={`px-3 py-2.5 align-middle dense:px-2 dense:py-1.5 ${look(column, columns, name)}`}
    >
      {column.cell(row)}
    </td>
  ))
}) as <Row>(props: CellsProps<Row>) => ReactNode

/** A table that scrolls sideways where the window is too narrow for it. What names a row stays in sight. */
export function DataTable<Row extends { id: number }>({
  label,
  columns,
  rows,
  loading,
  empty,
  rowClass,
  below,
  instead,
}: DataTableProps<Row>) {
  const name = columns.find(({ header }) => typeof header === 'string' && !nameless.test(header))
  const placeholder = loading || (rows.length === 0 && empty)
  /** As wide as what shows of the table, or a phone would have to scroll to it. */
  const overFullWidth = (content: ReactNode, cellClass: string) => (
    <td colSpan={columns.length} className={cellClass}>
      <div className="sticky left-0 w-[100cqw] px-3">{content}</div>
    </td>
  )
  const show = (row: Row) => {
    const substitute = instead?.(row)
    const details = below?.(row)
    const line = 'border-b border-line'
    return (
      <Fragment key={row.id}>
        <tr className={`${line} ${rowClass?.(row) ?? ''}`}>
          {substitute ? (
            overFullWidth(substitute, 'py-4')
          ) : (
            <Cells row={row} columns={columns} name={name} />
          )}
        </tr>
        {details && <tr className={line}>{overFullWidth(details, 'py-4')}</tr>}
      </Fragment>
    )
  }
  return (
    <KeepHeight while={Boolean(loading)}>
      <div
        role="region"
        aria-label={label}
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- what scrolls must be reachable by keyboard
        tabIndex={0}
        className="@container relative overflow-x-auto"
      >
        <table
          // Few columns fit a phone as they are.
          className={`w-full border-collapse bg-white text-sm ${columns.length > 3 ? 'min-w-2xl' : ''}`}
        >
          <thead>
            <tr className="border-b border-line bg-slate-50">
              {columns.map((column, i) => (
                // oxlint-disable-next-line react/no-array-index-key -- columns don't move
                <th
                  key={i}
                  scope="col"
                  aria-sort={column.sort?.direction}
                  className={`px-3 py-3 font-semibold whitespace-nowrap dense:px-2 dense:py-1.5 ${look(column, columns, name)}`}
                >
                  {column.sort ? <SortButton column={column} /> : column.header}
                </th>
              ))}
            </tr>
          </thead>
          <tbody>
            {placeholder && (
              <tr>{overFullWidth(placeholder, 'py-10 text-center text-slate-600')}</tr>
            )}
            {!placeholder && rows.map(show)}
          </tbody>
        </table>
      </div>
    </KeepHeight>
  )
}

const arrows = { ascending: '↑', descending: '↓' }

const SortButton = <Row,>({ column: { header, sort } }: { column: Column<Row> }) => (
  <button type="button" className="min-h-8 hover:underline" onClick={sort!.onSort}>
    {header} {sort!.direction && <span aria-hidden>{arrows[sort!.direction]}</span>}
  </button>
)
