import { type ComponentProps, useEffect, useRef, useState } from 'react'
import { useStableCallback } from './action'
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
  const lastSyncedText = useRef(value)
  const search = useStableCallback(onSearch)

  // Take over a text that the parent has changed, such as a cleared search. A value that this field
  // itself has sent is ignored: the user may have typed more since.
  useEffect(() => {
    if (value === lastSyncedText.current) return
    lastSyncedText.current = value
    setText(value)
  }, [value])

  useEffect(() => {
    if (text === lastSyncedText.current) return undefined
    const timer = setTimeout(() => {
      lastSyncedText.current = text
      search(text)
    }, pause)
    return () => clearTimeout(timer)
  }, [text, pause, search])

  return <TextField {...field} type={type} value={text} onChange={setText} />
}
