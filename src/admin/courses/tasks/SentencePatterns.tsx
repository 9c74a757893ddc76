import { useMemo, useState } from 'react'
import { fetchAdminSentences } from '@/admin/records/sentence/service'
import { useDebounced } from '@/ui/action'
import { Button } from '@/ui/Button'
import { CheckboxField } from '@/ui/fields'
import { LoadFailure } from '@/admin/kit/LoadFailure'
import { SearchField } from '@/ui/SearchField'
import { Loading } from '@/ui/states'
import { useLoaded } from '@/ui/useLoaded'

interface SentencePatternsProps {
  /** A code from "A1" to "C2". */
  level: string
  /** Ids of the chosen sentences, including those of other levels. */
  chosenIds: number[]
  onChange: (chosen: number[]) => void
}

/** Chooses sentences from a list that is filtered by level. */
export function SentencePatterns({ level, chosenIds, onChange }: SentencePatternsProps) {
  const [search, setSearch] = useState('')
  const sentenceQuery = useMemo(() => ({ search, level }), [search, level])
  const { data, loading, failure, reload } = useLoaded(useDebounced(sentenceQuery, 300), (query) =>
    fetchAdminSentences({ ...query, limit: 100, sortBy: 'name', sortOrder: 'asc' }),
  )
  const sentences = data?.sentences ?? data?.data ?? []
  const isChosen = ({ id }: { id: number }) => chosenIds.includes(id)
  const hasRows = !loading && !failure && sentences.length > 0

  function toggleAll() {
    const ids = sentences.filter((sentence) => sentence.level === level).map(({ id }) => id)
    const unchosenIds = ids.filter((id) => !chosenIds.includes(id))
    onChange(
      unchosenIds.length
        ? [...chosenIds, ...unchosenIds]
        : chosenIds.filter((id) => !ids.includes(id)),
    )
  }

  return (
    <fieldset>
      <legend className="mb-1 text-sm font-medium text-slate-700">Mẫu câu ({level})</legend>
      <div className="flex items-end gap-2">
        <SearchField
          label="Tìm kiếm"
          className="min-w-0 grow"
          placeholder="Tìm kiếm mẫu câu..."
          value={search}
          onSearch={setSearch}
        />
        {hasRows && (
          <Button look="secondary" className="min-h-12" onClick={toggleAll}>
            {sentences.every(isChosen) ? 'Bỏ chọn tất cả' : 'Chọn tất cả'}
          </Button>
        )}
      </div>
      <div className="mt-2 h-56 overflow-y-auto rounded-xl border border-line p-3">
        {failure ? (
          <LoadFailure retry={reload} isRetrying={loading}>
            Không thể tải danh sách mẫu câu
          </LoadFailure>
        ) : loading ? (
          <Loading label="Đang tải mẫu câu..." className="py-8" />
        ) : sentences.length ? (
          sentences.map((sentence) => (
            <CheckboxField
              key={sentence.id}
              label={sentence.name}
              checked={isChosen(sentence)}
              onChange={(isTicked) =>
                onChange(
                  isTicked
                    ? [...chosenIds, sentence.id]
                    : chosenIds.filter((id) => id !== sentence.id),
                )
              }
            />
          ))
        ) : (
          `Không có mẫu câu nào cho cấp độ ${level}`
        )}
      </div>
      <p className="mt-1 text-sm text-slate-600">Đã chọn: {chosenIds.length} mẫu câu</p>
    </fieldset>
  )
}
