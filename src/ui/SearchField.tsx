import { type ComponentProps, useEffect, useRef, useState } from 'react'
import { TextField } from './fields'

type SearchFieldProps = Omit<ComponentProps<typeof TextField>, 'value' | 'onChange'> & {
  /** The text that was last searched for. */
  value: string
  onSearch: (text: string) => void
  /** Milliseconds without typing after which the search starts. */
  pause?: number
}

/**
 * A field that calls `onSearch` once the user stops typing. It also works for dates, with another
 * `type`.
 */
export function SearchField({
  value,
  onSearch,
  pause = 300,
  type = 'search',
  ...field
}: SearchFieldProps) {
  const [text, setText] = useState(value)
  const latest = useRef({ onSearch, lastSyncedText: value })
  latest.current.onSearch = onSearch

  // Take over a text that the parent has changed, such as a cleared search. A value that this field
  // itself has sent is ignored: the user may have typed more since.
  useEffect(() => {
    if (value === latest.current.lastSyncedText) return
    latest.current.lastSyncedText = value
    setText(value)
  }, [value])

  useEffect(() => {
    if (text === latest.current.lastSyncedText) return undefined
    const timer = setTimeout(() => {
      latest.current.lastSyncedText = text
      latest.current.onSearch(text)
    }, pause)
    return () => clearTimeout(timer)
  }, [text, pause])

  return <TextField {...field} type={type} value={text} onChange={setText} />
}
