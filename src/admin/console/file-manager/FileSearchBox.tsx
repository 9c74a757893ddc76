/*
 * Renders a search field whose text belongs to the parent: typing reports through `onChange`, and
 * submitting reports the trimmed text through `onSearch`. The icon on the right is a clear button
 * while there is text, and otherwise mere decoration.
 */
import { Search, X } from 'lucide-react'
import { IconButton } from '@/ui/Button'
import { Form } from '@/ui/Form'

interface FileSearchBoxProps {
  value: string
  onChange: (text: string) => void
  onSearch: (text: string) => void
}

/** Searches when Enter is pressed, not while typing. */
export const FileSearchBox = ({ value, onChange, onSearch }: FileSearchBoxProps) => (
  <Form role="search" className="relative w-full sm:w-72" onSubmit={() => onSearch(value.trim())}>
    <input
      aria-label="Tìm kiếm file"
      placeholder="Tìm kiếm file..."
      enterKeyHint="search"
      value={value}
      onChange={({ target }) => onChange(target.value)}
      className="min-h-12 w-full rounded-xl border border-field pr-11 pl-3 dense:min-h-9 dense:text-sm"
    />
    {value ? (
      <IconButton
        icon={X}
        label="Xóa tìm kiếm"
        className="absolute top-1 right-1 dense:top-0"
        onClick={() => {
          // Both calls are needed: the first empties the field, the second makes the parent drop
          // the results of the last search.
          onChange('')
          onSearch('')
        }}
      />
    ) : (
      <Search aria-hidden className="absolute top-3.5 right-3 size-5 text-slate-500 dense:top-2" />
    )}
  </Form>
)
