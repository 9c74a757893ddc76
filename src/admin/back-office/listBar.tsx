import { FilterBar, type Option, Options, ShownRows } from '@/admin/kit/parts'
import { FilterButtons } from '@/admin/kit/filterForm'
import { SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { PageBar, getNearbyPages } from '@/ui/PageBar'
import type { PagedList } from '@/ui/usePagedList'

interface SearchBarProps {
  placeholder: string
  /** The typed search text, which filters the list only after `onApply`. */
  text: string
  onType: (text: string) => void
  onApply: () => void
  onReset: () => void
  status: string
  statuses: readonly Option[]
  onStatus: (status: string) => void
}

/** The filters of price plans and subscriptions. The status applies at once, the search text on submit. */
export const SearchBar = ({
  placeholder,
  text,
  onType,
  onApply,
  onReset,
  status,
  statuses,
  onStatus,
}: SearchBarProps) => (
  <Form onSubmit={onApply}>
    <FilterBar>
      <TextField
        label="Tìm kiếm"
        type="search"
        placeholder={placeholder}
        value={text}
        onChange={onType}
      />
      <SelectField label="Trạng thái" value={status} onChange={onStatus}>
        <option value="all">Tất cả trạng thái</option>
        <Options of={statuses} />
      </SelectField>
      <FilterButtons onReset={onReset} />
    </FilterBar>
  </Form>
)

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
