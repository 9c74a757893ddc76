import { Filter } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import type { PagedResponse } from '@/api/responses'
import { useStableCallback } from '@/ui/action'
import { Button } from '@/ui/Button'
import { SelectField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { FilterBar } from './parts'

interface WithSize {
  /** Number of rows on a page. */
  per_page: string
}

/** Loads a list whose filters apply only after a press on the filter button. */
export function useListWithFilterForm<Filters extends WithSize, Row>(
  noFilters: Filters,
  load: (query: Filters & { page: number }) => Promise<PagedResponse<Row>>,
  onFailure?: (failure: unknown) => void,
) {
  const [enteredFilters, setEnteredFilters] = useState(noFilters)
  const { query, change: changeQuery, goToPage } = useListQuery(noFilters)
  const list = usePagedList({
    query,
    load,
    onFailure,
    goToPage,
    perPage: Number(query.per_page),
  })
  /**
   * Loads a page with the entered filters. `changes` are filters that apply at once, such as the
   * sort order.
   */
  const loadPage = useStableCallback((page: number, changes?: Partial<Filters>) => {
    const newFilters = { ...enteredFilters, ...changes } // turning the page applies the form, too
    setEnteredFilters(newFilters)
    changeQuery({ ...newFilters, page })
    list.reload() // also loads an unchanged query; a changed one causes only one request
  })
  const { currentPage, perPage, total } = list
  return {
    list,
    loadPage,
    firstRow: (currentPage - 1) * perPage + 1,
    lastRow: Math.min(currentPage * perPage, total),
    filterFormProps: {
      filters: enteredFilters,
      onChange: setEnteredFilters,
      onApply: () => loadPage(1),
      onReset: () => setEnteredFilters(noFilters), // the list changes with the next `onApply`
    },
  }
}

export interface FilterFormProps<Filters> {
  filters: Filters
  onChange: (filters: Filters) => void
  onApply: () => void
  onReset: () => void
}

/** Buttons that apply and reset the filters of a list. */
export const FilterButtons = ({
  onReset,
  children,
}: {
  onReset: () => void
  children?: ReactNode
}) => (
  <div className={`flex flex-wrap gap-3 xl:flex-nowrap ${children ? 'sm:col-span-2' : ''}`}>
    <Button type="submit">
      <Filter aria-hidden className="size-5" /> Lọc
    </Button>
    <Button look="secondary" onClick={onReset}>
      Đặt lại
    </Button>
    {children}
  </div>
)

/**
 * The form with a list's filters. `children` renders the page's own fields and receives a function
 * that returns the properties of a field.
 */
export function FilterForm<Filters extends WithSize>({
  filters,
  onChange,
  onApply,
  onReset,
  children,
}: FilterFormProps<Filters> & {
  children: (
    getFieldProps: (name: keyof Filters) => { value: string; onChange: (value: string) => void },
  ) => ReactNode
}) {
  const getFieldProps = (name: keyof Filters) => ({
    value: filters[name] as string,
    onChange: (value: string) => onChange({ ...filters, [name]: value }),
  })
  return (
    <Form onSubmit={onApply}>
      <FilterBar>
        {children(getFieldProps)}
        <SelectField label="Số lượng" {...getFieldProps('per_page')}>
          {['10', '15', '25', '50'].map((size) => (
            <option key={size}>{size}</option>
          ))}
        </SelectField>
        <FilterButtons onReset={onReset} />
      </FilterBar>
    </Form>
  )
}
