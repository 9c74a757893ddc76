import { type ComponentProps, useEffect, useRef, useState } from 'react'
import { TextField } from './fields'

type SearchFieldProps = Omit<ComponentProps<typeof TextField>, 'value' | 'onChange'> & {
  /** The text that was asked for last. */
  value: string
  onSearch: (text: string) => void
  /** How long nothing may be typed before it asks, in milliseconds. */
  pause?: number
}

/** A search that keeps what is being typed to itself and asks once, after a pause. Dates are typed so, too. */
export function SearchField({
  value,
  onSearch,
  pause = 300,
  type = 'search',
  ...field
}: SearchFieldProps) {
  const [text, setText] = useState(value)
  const latest = useRef({ onSearch, lastSearch: value })
  latest.current.onSearch = onSearch

  // Cleared or set from outside. What this field asked for itself must not overtake the typing.
  useEffect(() => {
    if (value === latest.current.lastSearch) return
    latest.current.lastSearch = value
    setText(value)
  }, [value])

  useEffect(() => {
    if (text === latest.current.lastSearch) return undefined
    const timer = setTimeout(() => {
      latest.current.lastSearch = text
      latest.current.onSearch(text)
    }, pause)
    return () => clearTimeout(timer)
  }, [text, pause])

  return <TextField {...field} type={type} value={text} onChange={setText} />
}
