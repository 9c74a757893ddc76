import { useState } from 'react'
import { useDebounced } from '@/ui/action'
import { ChoiceField } from '@/ui/ChoiceField'
import { useLoaded, useLoadedFor } from '@/ui/useLoaded'
import { type ContentName, fetchContent, fetchContents, kindOf } from './contents'

interface ContentPickerProps {
  kind: ContentName
  label: string
  /** The id of the linked record, or an empty text. */
  value: string
  onChange: (id: string) => void
}

/** Chooses the record that a lesson opens. Use it with the kind as `key`. */
export function ContentPicker({ kind, label, value, onChange }: ContentPickerProps) {
  const [search, setSearch] = useState<string | null>(null)
  const list = useLoaded(useDebounced(search ?? '', 300), (text) => fetchContents(kind, text))
  const chosen = useLoadedFor(value, async (id) => (id ? fetchContent(kind, id) : null))
  const texts = kindOf(kind)

  // The chosen record may be too old for the list.
  const found = list.failure ? [] : (list.data?.data ?? [])
  const rows = chosen.data
    ? [chosen.data, ...found.filter(({ id }) => String(id) !== value)]
    : found
  return (
    <ChoiceField
      label={label}
      placeholder={texts.placeholder}
      options={rows.map((row) => ({
        value: String(row.id),
        label: texts.label(row),
        detail: texts.detail(row),
      }))}
      value={value}
      onChange={onChange}
      onSearch={setSearch}
      loading={list.loading || chosen.loading}
      empty={search ? texts.noMatch : texts.none}
    />
  )
}
