/*
 * Lets the user build a list of unique tag names by typing or by choosing a suggestion. The parent
 * owns the list and gets a new array with each change; only the unfinished text is kept here. That
 * text becomes a tag on Enter, on a click on a suggestion, or just before the surrounding form is
 * submitted.
 */
import { X } from 'lucide-react'
import { type KeyboardEvent, useRef, useState } from 'react'
import { isComposing } from '@/ui/keys'
import { TextField } from '@/ui/fields'
import { useBeforeSubmit } from '@/ui/Form'
import { matchesSearch } from '@/ui/matchesSearch'
import type { FileTag } from './types'

interface TagsFieldProps {
  value: string[]
  onChange: (names: string[]) => void
  /** Existing tags to suggest. Other names are allowed, too. */
  tags: FileTag[]
}

export function TagsField({ value, onChange, tags }: TagsFieldProps) {
  const [text, setText] = useState('')
  // The comparison is exact, so "News" and "news" are two tags. A duplicate is not added again,
  // but the text is cleared all the same. The list of chosen tags uses names as keys and so needs
  // them to be unique.
  const add = (name: string) => {
    if (!value.includes(name)) onChange([...value, name])
    setText('')
  }
  const handleKey = (event: KeyboardEvent) => {
    if (event.key !== 'Enter') return
    // Enter can also confirm a word in an input method, as when typing Vietnamese or Japanese.
    // Such an Enter must neither add a tag nor submit the form.
    const endsComposition = isComposing(event.nativeEvent)
    const name = text.trim()
    // With an empty field, Enter keeps its default action, so it can still submit the form.
    if (endsComposition || name) event.preventDefault()
    if (!endsComposition && name) add(name)
  }
  const field = useRef<HTMLInputElement>(null)
  // Keeps a tag that was typed but not confirmed with Enter from being lost on saving.
  useBeforeSubmit(field, () => text.trim() && add(text.trim()))
  const searchText = text.trim()
  const suggested = searchText
    ? tags.filter(({ name }) => matchesSearch(searchText, [name]) && !value.includes(name))
    : []

  return (
    <div>
      <TextField
        ref={field}
        label="Tags"
        autoComplete="off"
        placeholder="Nhập tag và nhấn Enter"
        value={text}
        onChange={setText}
        onKeyDown={handleKey}
      />
      {suggested.length > 0 && (
        <ul aria-label="Tag có sẵn" className="mt-1 rounded-xl border border-line py-1 shadow-sm">
          {suggested.map(({ id, name }) => (
            <li key={id}>
              <button
                type="button"
                className="min-h-10 w-full px-3 text-left text-sm hover:bg-slate-100"
                onClick={() => add(name)}
              >
                {name}
              </button>
            </li>
          ))}
        </ul>
      )}
      {value.length > 0 && (
        <ul aria-label="Tag đã chọn" className="mt-2 flex flex-wrap gap-2">
          {value.map((name) => (
            <li
              key={name}
              className="flex items-center gap-1 rounded-full bg-blue-100 pl-3 text-sm text-blue-900"
            >
              {name}
              <button
                type="button"
                aria-label={`Bỏ tag ${name}`}
                className="inline-flex size-8 items-center justify-center rounded-full hover:bg-blue-200"
                onClick={() => onChange(value.filter((other) => other !== name))}
              >
                <X aria-hidden className="size-4" />
              </button>
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
