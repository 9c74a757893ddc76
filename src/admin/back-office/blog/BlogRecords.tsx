/*
 * Joins loading, filtering, selection, bulk changes and dialogs into one page that its caller
 * fills with columns, filter fields and a form. The caller runs `useBlogList` first and passes its
 * whole result as `list`. The inner list in that result is the shared state: the selection, the
 * bulk changes, the table and both dialogs receive the same object. Filter values go the other
 * way, from the fields through `filterFormProps` and `loadPage` into the next request.
 */
import { Pencil, Plus, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'
import { useOpening } from '@/admin/kit/opening'
import type { Column } from '@/admin/kit/DataTable'
import { PagedTable } from '@/admin/kit/PagedTable'
import { DeleteDialog, EditDialog } from '@/admin/kit/overlays'
import { formatNumber } from '@/admin/kit/formats'
import { FilterBar, type Option, Options, PageTitle } from '@/admin/kit/parts'
import { useSelection } from '@/admin/kit/useSelection'
import { FilterButtons, useListWithFilterForm } from '@/admin/kit/filterForm'
import type { PagedResponse } from '@/api/responses'
import { omitEmpty } from '@/api/query'
import type { Query } from '@/api/request'
import { useStableCallback } from '@/ui/action'
import { Button, IconButton } from '@/ui/Button'
import { SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { PageBar, getNearbyPages } from '@/ui/PageBar'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'
import { BulkBar, type BulkChanges, useBulkChange, describeDeletionFailure } from './BulkBar'

/**
 * The filters that `BlogRecords` itself reads or sets; a caller's type adds its own, such as a
 * status. The page size is text too, as form fields hold it.
 */
interface BlogFilters extends Query {
  search: string
  order_by: string
  order_direction: string
  per_page: string
}

/**
 * Used for both the toast and the table's error text, so the two agree.
 */
const getLoadError = (noun: string) => `Không thể tải danh sách ${noun}`

/** Loads a list of posts or categories. Sorting and page size apply at once, other filters on submit. */
export function useBlogList<Filters extends BlogFilters, Row>(
  noun: string,
  initialFilters: Filters,
  load: (query: Query) => Promise<PagedResponse<Row>>,
) {
  // `omitEmpty` works on the query just before the request, so the filter form itself keeps its ''
  // values, which its "all" options need.
  const { list, loadPage, ...rest } = useListWithFilterForm(
    initialFilters,
    (query) => load(omitEmpty(query)),
    () => toast.error(getLoadError(noun)),
  )
  // Read the page number only now: the administrator may have opened another page during the save.
  const reloadWithEnteredFilters = useStableCallback(() => loadPage(list.pagination.currentPage))
  // `reload` stands after the spread, so it replaces the list's own. Whoever gets this list then
  // reloads the page that is open at that moment, not the one open when the work began.
  return { list: { ...list, reload: reloadWithEnteredFilters }, loadPage, ...rest }
}

interface BlogRecordsProps<Filters extends BlogFilters, Row extends { id: number }> {
  /** Name of the record type, used in the page's texts. */
  noun: string
  /**
   * The full result of `useBlogList`, not just the inner list, because the filter form and the row
   * numbers are needed as well.
   */
  list: ReturnType<typeof useListWithFilterForm<Filters, Row>>
  /**
   * Names a row in its selection checkbox and in the question before deletion.
   */
  getName: (row: Row) => string
  columns: Column<Row>[]
  /** Buttons before the one that adds a record. */
  buttonsBefore: ReactNode
  buttonsAfter?: ReactNode
  filters: ReactNode
  /** Values of the filters after a reset. */
  resetFilters: Partial<Filters>
  searchPlaceholder: string
  /** Each value joins a field and a direction, such as "name-asc". */
  sortings: Option[]
  /** The field for the page size, which applies at once. */
  pageSizeField?: ReactNode
  bulk: BulkChanges<Row>
  /**
   * Deletes a single record from its row. The selected records go through `bulk.remove` instead.
   */
  remove: (id: number) => Promise<unknown>
  /**
   * Called with an undefined record when a new one is added.
   */
  renderForm: (
    record: Row | undefined,
    close: () => void,
    onSaved: (saved: Row) => void,
  ) => ReactNode
}

/** The page that lists posts or categories, with the dialogs to edit and delete them. */
export function BlogRecords<Filters extends BlogFilters, Row extends { id: number }>({
  noun,
  list: { list, loadPage, firstRow, lastRow, filterFormProps },
  getName,
  columns,
  buttonsBefore,
  buttonsAfter,
  filters,
  resetFilters,
  searchPlaceholder,
  sortings,
  pageSizeField,
  bulk,
  remove,
  renderForm,
}: BlogRecordsProps<Filters, Row>) {
  // Undefined is a real subject here: `edit(undefined)` opens the dialog for a new record. It must
  // not be read as "closed". The deletion dialog, in contrast, needs a row each time.
  const [editing, edit] = useOpening<Row | undefined>()
  const [deleting, askToDelete] = useOpening<Row>()
  const selection = useSelection({ list, label: getName })
  // `bulk` supplies the two requests, while `selection` and `list` tell the hook which ids to send
  // and which rows to adjust afterwards.
  const [changeSelected, isChanging] = useBulkChange({ ...bulk, noun, selection, list })

  const actionsColumn: Column<Row> = {
    header: 'Thao tác',
    align: 'right',
    // Only the rows being changed lose their edit button. With ids 4 and 7 chosen and a change
    // running, row 7 cannot be edited but row 5 can.
    cell: (row) => (
      <>
        <IconButton
          icon={Pencil}
          label="Chỉnh sửa"
          // A form opened while the status is changing would save the old status again.
          disabled={isChanging && selection.chosen.includes(row.id)}
          onClick={() => edit(row)}
        />
        <IconButton icon={Trash2} label="Xóa" onClick={() => askToDelete(row)} />
      </>
    ),
  }
  // The selection column comes first and the actions last, around the caller's columns. Submitting
  // the form applies the entered filters, whereas the reset button loads page 1 with
  // `resetFilters` and an empty search text, as the search field belongs to this component and not
  // to the caller.
  return (
    <>
      <PageTitle title={`Quản lý ${noun}`} text={`Tổng cộng ${formatNumber(list.total)} ${noun}`}>
        <div className="flex flex-wrap gap-2">
          {buttonsBefore}
          <Button onClick={() => edit(undefined)}>
            <Plus aria-hidden className="size-5" /> Thêm {noun}
          </Button>
          {buttonsAfter}
        </div>
      </PageTitle>
      <BulkBar
        noun={noun}
        selectedIds={selection.chosen}
        statusButtons={bulk.statusButtons}
        changeSelected={changeSelected}
        isChanging={isChanging}
        onClear={() => selection.deselect(selection.chosen)}
      />
      <Form onSubmit={filterFormProps.onApply}>
        <FilterBar>
          {filters}
          <SelectField
            label="Sắp xếp"
            value={`${filterFormProps.filters.order_by}-${filterFormProps.filters.order_direction}`}
            onChange={(sorting) => {
              // Undoes the joining in `value` above: 'title-asc' becomes 'title' and 'asc'.
              // Underscores, as in 'created_at', are not affected.
              const [order_by, order_direction] = sorting.split('-')
              // The new order loads at once and keeps the current page number. The cast is needed
              // because TypeScript cannot prove that these two fields fit the generic `Filters`.
              loadPage(list.currentPage, { order_by, order_direction } as Partial<Filters>)
            }}
          >
            <Options of={sortings} />
          </SelectField>
          {pageSizeField}
          <TextField
            label="Tìm kiếm"
            type="search"
            placeholder={searchPlaceholder}
            value={filterFormProps.filters.search}
            onChange={(search) => filterFormProps.onChange({ ...filterFormProps.filters, search })}
          />
          <FilterButtons onReset={() => loadPage(1, { ...resetFilters, search: '' })} />
        </FilterBar>
      </Form>
      <PagedTable
        label={noun}
        columns={[selection.column, ...columns, actionsColumn]}
        list={list}
        loading={<Loading className="py-4" />}
        loadErrorText={getLoadError(noun)}
        empty={`Không có ${noun} nào`}
      />
      <PageBar
        currentPage={list.currentPage}
        lastPage={list.lastPage}
        // Only the first pages have numbers; "Sau" (next) leads to the others.
        pages={getNearbyPages(1, list.lastPage)}
        onPageChange={loadPage}
        back={{ wide: 'Trước', narrow: 'Trước' }}
        forward={{ wide: 'Sau', narrow: 'Sau' }}
      >
        Hiển thị {formatNumber(firstRow)} đến {formatNumber(lastRow)} trong{' '}
        {formatNumber(list.total)} kết quả
      </PageBar>

      <EditDialog
        opening={editing}
        list={list}
        size="large"
        title={(record) => (record ? `Chỉnh sửa ${noun}` : `Thêm ${noun} mới`)}
      >
        {({ record, close, onSaved }) => renderForm(record, close, onSaved)}
      </EditDialog>
      <DeleteDialog
        opening={deleting}
        list={list}
        title={`Xóa ${noun}`}
        message={(row) =>
          `Bạn có chắc chắn muốn xóa ${noun} "${getName(row)}"? Hành động này không thể hoàn tác.`
        }
        remove={({ id }) => remove(id)}
        errorText={describeDeletionFailure(noun)}
        onDeleted={(row) => {
          toast.success(`Xóa ${noun} thành công`)
          // The deleted row may have been selected. Without this its id could still be counted in
          // the bulk bar and sent with the next bulk action.
          selection.deselect([row.id])
        }}
      />
    </>
  )
}
