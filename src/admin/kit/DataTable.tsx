/* oxlint-disable jsx-a11y/no-redundant-roles, jsx-a11y/no-interactive-element-to-noninteractive-role -- `DataTable.css` changes how the table is displayed on phones. Without roles, browsers would then no longer tell screen readers that it is a table. */
import { Fragment, type ReactNode, memo, useEffect, useRef } from 'react'
import { KeepHeight } from '@/ui/KeepHeight'
import './DataTable.css'

export interface Column<Row> {
  header: ReactNode
  cell: (row: Row) => ReactNode
  align?: 'right'
  /**
   * Turns the header into a sort button. The page sorts the rows itself and passes the current
   * direction.
   */
  sort?: { direction?: 'ascending' | 'descending'; onSort: () => void }
}

interface DataTableProps<Row> {
  /** The table's name for screen readers. */
  label: string
  columns: Column<Row>[]
  rows: Row[]
  /** Replaces the rows while they load. */
  loading?: ReactNode
  /** Replaces the rows if there are none. */
  empty?: ReactNode
  rowClass?: (row: Row) => string
  /** Content in full width below a row, such as its details. */
  below?: (row: Row) => ReactNode
  /** Content in full width that replaces a row, such as a form to edit the row. */
  instead?: (row: Row) => ReactNode
}

/** Matches headers of columns that don't contain a row's name, such as ids, times and pictures. */
const headerWithoutName = /^(id|#|stt|order|thứ tự|time|thời gian|ảnh|hình.*|icon|avatar)?$/i

/**
 * The kinds of cells. A mark stands before the row's name, such as a checkbox, a number or a picture. On phones,
 * `DataTable.css` gives each kind its own place in a card.
 */
type CellKind = 'mark' | 'name' | 'value' | 'buttons'

const kindClasses: Record<CellKind, string> = {
  mark: '',
  name: 'sticky left-0 z-1 bg-inherit @max-2xl:max-w-40 @max-2xl:shadow-[1px_0_var(--color-line)]',
  value: '',
  // The buttons stay visible while the table scrolls. On phones, they are in the row's card.
  // The line at their left is a background, because cells with collapsed borders have no shadow.
  buttons:
    'bg-inherit md:sticky md:right-0 md:z-1 @max-2xl:bg-[linear-gradient(to_right,var(--color-line)_1px,transparent_0)]',
}

function getCellKind<Row>(
  column: Column<Row>,
  columns: Column<Row>[],
  nameColumn?: Column<Row>,
): CellKind {
  if (column === nameColumn) return 'name'
  if (column.align === 'right' && column === columns.at(-1)) return 'buttons'
  const isBeforeName = nameColumn && columns.indexOf(column) < columns.indexOf(nameColumn)
  return isBeforeName ? 'mark' : 'value'
}

/** Whether a header can be pressed. On phones, other headers are visible only to screen readers. */
const isControl = <Row,>({ header, sort }: Column<Row>) => sort || typeof header !== 'string'

const getCellClass = <Row,>({ align }: Column<Row>, kind: CellKind) =>
  `${align === 'right' ? 'text-right whitespace-nowrap [&>div]:justify-end' : 'text-left'} ${kindClasses[kind]}`

interface CellsProps<Row> {
  row: Row
  columns: Column<Row>[]
  nameColumn: Column<Row> | undefined
}

/** Memoized for long tables: as long as `columns` stays the same array, only changed rows render again. */
const Cells = memo(function Cells({ row, columns, nameColumn }: CellsProps<unknown>) {
  return columns.map((column, i) => {
    const kind = getCellKind(column, columns, nameColumn)
    return (
      <td
        // oxlint-disable-next-line react/no-array-index-key -- columns don't move
        key={i}
        role="cell"
        data-kind={kind}
        data-label={typeof column.header === 'string' ? column.header : undefined}
        className={`px-3 py-2.5 align-middle dense:px-2 dense:py-1.5 ${getCellClass(column, kind)}`}
      >
        {column.cell(row)}
      </td>
    )
  })
}) as <Row>(props: CellsProps<Row>) => ReactNode

/**
 * A table that scrolls horizontally if its place is too narrow. The column that names each row stays
 * visible. On phones, each row is a card instead.
 */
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
  const nameColumn = columns.find(
    ({ header }) => typeof header === 'string' && !headerWithoutName.test(header),
  )
  const placeholder = loading || (rows.length === 0 && empty)
  /**
   * Makes the content as wide as the visible part of the table, so that nobody has to scroll sideways
   * to read it.
   */
  const renderFullWidth = (content: ReactNode, cellClass: string) => (
    <td role="cell" colSpan={columns.length} className={cellClass}>
      <div className="sticky left-0 w-[100cqw] px-3">{content}</div>
    </td>
  )
  const renderRow = (row: Row) => {
    const replacement = instead?.(row)
    const details = below?.(row)
    const borderClass = 'border-b border-line'
    return (
      <Fragment key={row.id}>
        <tr role="row" className={`${borderClass} ${rowClass?.(row) ?? ''}`}>
          {replacement ? (
            renderFullWidth(<RowReplacement>{replacement}</RowReplacement>, 'py-4')
          ) : (
            <Cells row={row} columns={columns} nameColumn={nameColumn} />
          )}
        </tr>
        {details && (
          <tr role="row" className={borderClass}>
            {renderFullWidth(details, 'py-4')}
          </tr>
        )}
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
          role="table"
          // A table with few columns fits on a narrow panel and needs no minimum width.
          className={`data-table w-full border-collapse bg-white text-sm ${columns.length > 3 ? 'min-w-2xl' : ''}`}
        >
          <thead role="rowgroup">
            <tr role="row" className="border-b border-line bg-slate-50">
              {columns.map((column, i) => (
                // oxlint-disable-next-line react/no-array-index-key -- columns don't move
                <th
                  key={i}
                  scope="col"
                  role="columnheader"
                  aria-sort={column.sort?.direction}
                  className={`px-3 py-3 font-semibold whitespace-nowrap dense:px-2 dense:py-1.5 ${getCellClass(column, getCellKind(column, columns, nameColumn))} ${isControl(column) ? 'max-md:px-2 max-md:py-1' : 'max-md:sr-only'}`}
                >
                  {column.sort ? <SortButton column={column} /> : column.header}
                </th>
              ))}
            </tr>
          </thead>
          <tbody role="rowgroup">
            {placeholder && (
              <tr role="row">{renderFullWidth(placeholder, 'py-10 text-center text-slate-600')}</tr>
            )}
            {!placeholder && rows.map(renderRow)}
          </tbody>
        </table>
      </div>
    </KeepHeight>
  )
}

/**
 * Contains what replaces a row. A form can be taller than the window, so its row returns into view when the form closes,
 * unless the user has gone on elsewhere.
 */
function RowReplacement({ children }: { children: ReactNode }) {
  const content = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const row = content.current!.closest('tr')!
    return () => {
      const { activeElement, body } = document
      if (activeElement === body || row.contains(activeElement)) {
        row.scrollIntoView({ block: 'nearest' })
      }
    }
  }, [])
  return <div ref={content}>{children}</div>
}

const arrows = { ascending: '↑', descending: '↓' }

const SortButton = <Row,>({ column: { header, sort } }: { column: Column<Row> }) => (
  <button
    type="button"
    data-fast-presses="all"
    className="min-h-8 hover:underline max-md:underline"
    onClick={sort!.onSort}
  >
    {header} {sort!.direction && <span aria-hidden>{arrows[sort!.direction]}</span>}
  </button>
)
