import { useState } from 'react'
import { useDebounced } from '@/ui/action'
import { ChoiceField } from '@/ui/ChoiceField'
import { useLoaded, useLoadedWithReset } from '@/ui/useLoaded'
import { type ContentName, fetchContent, fetchContents, getContentKind } from './contents'

interface ContentPickerProps {
  kind: ContentName
  label: string
  /** Id of the chosen record, or an empty text. */
  value: string
  onChange: (id: string) => void
}

/** Chooses the content of a lesson. Pass `kind` as `key` too, so that another kind starts with an empty search. */
export function ContentPicker({ kind, label, value, onChange }: ContentPickerProps) {
  const [search, setSearch] = useState('')
  const list = useLoaded(useDebounced(search, 300), (text) => fetchContents(kind, text))
  const chosenContent = useLoadedWithReset(value, async (id) =>
    id ? fetchContent(kind, id) : null,
  )
  const kindTexts = getContentKind(kind)

  // The list contains only the newest records, so the chosen one may be missing.
  const matches = list.failure ? [] : (list.data?.data ?? [])
  const rows = chosenContent.data
    ? [chosenContent.data, ...matches.filter(({ id }) => String(id) !== value)]
    : matches
  return (
    <ChoiceField
      label={label}
      placeholder={kindTexts.placeholder}
      options={rows.map((row) => ({
        value: String(row.id),
        label: kindTexts.label(row),
        detail: kindTexts.detail(row),
      }))}
      value={value}
      onChange={onChange}
      onSearch={(text) => setSearch(text ?? '')}
      loading={list.loading || chosenContent.loading}
      empty={search ? kindTexts.noMatchText : kindTexts.emptyText}
    />
  )
}
