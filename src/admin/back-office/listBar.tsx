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
  reload: () => void
}

/** The filters of price plans and subscriptions. The status applies at once, the search text on submit. */
export function SearchBar({ placeholder, statuses, listQuery, reload }: SearchBarProps) {
  const { query, change } = listQuery
  const [searchText, setSearchText] = useState('')
  /** Reloads the list even if the filters stay the same. */
  const apply: typeof change = (changes) => {
    change(changes)
    reload()
  }
  return (
    <Form onSubmit={() => apply({ search: searchText, page: 1 })}>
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
          onChange={(status) => apply({ status })}
        >
          <option value="all">Tất cả trạng thái</option>
          <Options of={statuses} />
        </SelectField>
        <FilterButtons
          onReset={() => {
            setSearchText('')
            apply({ ...noFilters, page: 1 })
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
