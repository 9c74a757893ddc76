import { useState } from 'react'
import { FilterBar, type Option, Options, ShownRows } from '@/admin/kit/parts'
import { FilterButtons } from '@/admin/kit/filterForm'
import { SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { PageBar, getNearbyPages } from '@/ui/PageBar'
import type { PagedList, useListQuery } from '@/ui/usePagedList'

export const noFilters = { status: 'all', search: '' }

interface SearchBarProps {
  placeholder: string
  statuses: readonly Option[]
  listQuery: ReturnType<typeof useListQuery<typeof noFilters>>
  /** Called after each change, because the filters can stay the same. */
  reload: () => void
}

/** The filters of price plans and subscriptions. The status applies at once, the search text on submit. */
export function SearchBar({ placeholder, statuses, listQuery, reload }: SearchBarProps) {
  const { query, change, filter, clear } = listQuery
  const [searchText, setSearchText] = useState('')
  return (
    <Form
      onSubmit={() => {
        filter({ search: searchText })
        reload()
      }}
    >
      <FilterBar>
        <TextField
          label="Tìm kiếm"
          type="search"
          placeholder={placeholder}
          value={searchText}
          onChange={setSearchText}
        />
        <SelectField
          label="Trạng thái"
          value={query.status}
          onChange={(status) => {
            change({ status })
            reload()
          }}
        >
          <option value="all">Tất cả trạng thái</option>
          <Options of={statuses} />
        </SelectField>
        <FilterButtons
          onReset={() => {
            setSearchText('')
            clear()
            reload()
          }}
        />
      </FilterBar>
    </Form>
  )
}

interface FirstPagesBarProps {
  list: Pick<PagedList<unknown>, 'currentPage' | 'lastPage' | 'perPage' | 'total' | 'pagination'>
}

/** Shows numbered buttons for the first five pages only. Later pages open with the button "Sau" (next). */
export const FirstPagesBar = ({ list }: FirstPagesBarProps) => (
  <PageBar
    currentPage={list.pagination.currentPage}
    lastPage={list.lastPage}
    pages={getNearbyPages(1, list.lastPage)}
    onPageChange={list.pagination.onPageChange}
    back={{ wide: 'Trước', narrow: 'Trước' }}
    forward={{ wide: 'Sau', narrow: 'Sau' }}
  >
    <ShownRows of={list} />
  </PageBar>
)
