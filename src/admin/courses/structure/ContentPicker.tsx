import { useState } from 'react'
import { useDebounced } from '@/ui/action'
import { ChoiceField } from '@/ui/ChoiceField'
import { LoadFailure } from '@/admin/kit/LoadFailure'
import { useLoaded, useLoadedWithReset } from '@/ui/useLoaded'
import type { LessonContentName } from '@/records/course'
import { contentKinds, fetchContent, fetchContents, getTitle } from './contents'

interface ContentPickerProps {
  kind: LessonContentName
  label: string
  /** Id of the chosen record, or an empty text. */
  value: string
  onChange: (id: string) => void
}

/** Chooses the content of a lesson. Pass `kind` as `key` too, so that another kind starts with an empty search. */
export function ContentPicker({ kind, label, value, onChange }: ContentPickerProps) {
  const [search, setSearch] = useState('')
  const debouncedSearch = useDebounced(search, 300)
  const list = useLoaded(debouncedSearch, (text) => fetchContents(kind, text))
  const chosenContent = useLoadedWithReset(value, async (id) =>
    id ? fetchContent(kind, id) : null,
  )
  const kindTexts = contentKinds[kind]
  const failure = list.failure ?? chosenContent.failure
  const isWaitingForMatches =
    search !== '' && (search !== debouncedSearch || list.isFromEarlierQuery)
  const loading = list.loading || chosenContent.loading || (isWaitingForMatches && !failure)

  // Hide the earlier list during a search: a quick press of Enter would choose from it.
  const matches = list.failure || isWaitingForMatches ? [] : (list.data?.data ?? [])
  // Without a search, the list contains only the newest records, so the chosen one may be missing.
  const rows =
    chosenContent.data && !search
      ? [chosenContent.data, ...matches.filter(({ id }) => String(id) !== value)]
      : matches
  return (
    <div>
      <ChoiceField
        label={label}
        placeholder={kindTexts.placeholder}
        options={rows.map((row) => ({
          value: String(row.id),
          label: getTitle(row),
          chosenLabel: kindTexts.chosenLabel?.(row),
          detail: kindTexts.detail(row),
        }))}
        value={value}
        onChange={onChange}
        onSearch={(text) => setSearch(text ?? '')}
        load={{ loading, failure }}
        empty={search ? kindTexts.noMatchText : kindTexts.emptyText}
      />
      <div className="mt-2 empty:hidden">
        {failure ? (
          <LoadFailure
            isRetrying={loading}
            retry={() => {
              if (list.failure) list.reload()
              if (chosenContent.failure) chosenContent.reload()
            }}
          >
            Không thể tải danh sách nội dung
          </LoadFailure>
        ) : null}
      </div>
    </div>
  )
}
