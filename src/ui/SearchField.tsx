import { type ComponentProps, type KeyboardEvent, useEffect, useRef, useState } from 'react'
import { useStableCallback } from './action'
import { TextField } from './fields'
import { isComposing } from './keys'
import { requestRetry } from './retry'

type SearchFieldProps = Omit<ComponentProps<typeof TextField>, 'value' | 'onChange'> & {
  /** The text that was last searched for. */
  value: string
  onSearch: (text: string) => void
  /** Milliseconds without typing after which the search starts. By default, each change starts a search. */
  pause?: number
  /** Whether Enter also submits the surrounding form. */
  submitsForm?: boolean
}

/** Tries a failed search again. For search fields that search while the user types. */
export function retryOnEnter({ key, nativeEvent }: KeyboardEvent) {
  if (key === 'Enter' && !isComposing(nativeEvent)) requestRetry()
}

/**
 * A field that calls `onSearch` when the text changes. Enter starts a pending search at once, and tries a failed one
 * again. For dates, set another `type`.
 */
export function SearchField({
  value,
  onSearch,
  pause = 0,
  submitsForm = false,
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

  const searchNow = useStableCallback(() => {
    if (text === lastSyncedText.current) return
    lastSyncedText.current = text
    search(text)
  })
  useEffect(() => {
    if (text === lastSyncedText.current) return undefined
    const timer = setTimeout(searchNow, pause)
    return () => clearTimeout(timer)
  }, [text, pause, searchNow])

  const handleKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || isComposing(event.nativeEvent)) return
    if (!submitsForm) event.preventDefault()
    if (text === lastSyncedText.current) requestRetry()
    else searchNow()
  }
  return (
    <TextField
      {...field}
      type={type}
      value={text}
      onChange={setText}
      onKeyDown={handleKeyDown}
      // Without waiting for the pause: the list then ignores a press that would otherwise hit one of the previous rows.
      onBlur={searchNow}
    />
  )
}
