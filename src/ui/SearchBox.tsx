import { Search } from 'lucide-react'
import type { ComponentProps } from 'react'
import { closeKeyboardOnEnter } from './keys'

type SearchBoxProps = Omit<ComponentProps<'input'>, 'type' | 'onChange'> & {
  /** Also the field's name for screen readers. */
  placeholder: string
  onChange: (text: string) => void
}

/** A search field with an icon instead of a visible label. */
export const SearchBox = ({
  placeholder,
  onChange,
  className = 'grow',
  ...input
}: SearchBoxProps) => (
  <label className={`relative ${className}`}>
    <Search aria-hidden className="absolute top-3.5 left-3 size-5 text-slate-500 dense:top-2" />
    <input
      {...input}
      type="search"
      spellCheck={false} // iPads would replace the apostrophe in "don't" with one that the server doesn't find
      aria-label={placeholder}
      placeholder={placeholder}
      onChange={(event) => onChange(event.target.value)}
      onKeyUp={closeKeyboardOnEnter}
      className="min-h-12 w-full rounded-xl border border-field bg-white pr-3 pl-10 dense:min-h-9 dense:text-sm"
    />
  </label>
)
