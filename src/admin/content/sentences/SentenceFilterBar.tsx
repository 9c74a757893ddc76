import { useEffect, useRef, useState } from 'react'
import { FilterBar } from '@/admin/kit/parts'
import { LEVEL_OPTIONS } from '@/admin/records/level/options'
import { SENTENCE_DISPLAY_OPTIONS } from '@/admin/records/sentence/types'
import { fetchAdminTopics } from '@/admin/records/topic/service'
import { useStableCallback } from '@/ui/action'
import { Button } from '@/ui/Button'
import { ChoiceField } from '@/ui/ChoiceField'
import { TextField } from '@/ui/fields'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { retryOnEnter } from '@/ui/SearchField'
import { useLoaded } from '@/ui/useLoaded'

export const noFilters = { search: '', display_option: '', level: '', topic: '' }
export type SentenceFilters = typeof noFilters

const displayLabels: Record<(typeof SENTENCE_DISPLAY_OPTIONS)[number], string> = {
  all: 'Tất cả',
  no_audio: 'Chưa có audio',
  no_ipa: 'Chưa có ipa',
  no_translation: 'Chưa có bản dịch',
  no_topic: 'Chưa có topic',
  no_level: 'Chưa có level',
  is_active: 'Kích hoat',
  not_active: 'Vô hiệu',
}
const displayOptions = SENTENCE_DISPLAY_OPTIONS.map((value) => ({
  value,
  label: displayLabels[value],
}))

interface SentenceFilterBarProps {
  /** Called with the filters 300 ms after their last change. */
  onFilterChange: (filters: SentenceFilters) => void
}

export function SentenceFilterBar({ onFilterChange }: SentenceFilterBarProps) {
  const [filters, setFilters] = useState(noFilters)
  const topics = useLoaded(null, () => fetchAdminTopics({ limit: 0 }))

  // Compare the filters as text: a change that is undone within the delay must not trigger a request.
  const filtersAsText = JSON.stringify(filters)
  const lastNotifiedFilters = useRef(filtersAsText)
  const notifyParent = useStableCallback(() => {
    if (filtersAsText === lastNotifiedFilters.current) return
    lastNotifiedFilters.current = filtersAsText
    onFilterChange(filters)
  })
  useEffect(() => {
    const timer = setTimeout(notifyParent, 300)
    return () => clearTimeout(timer)
  }, [filtersAsText, notifyParent])

  const field = (name: keyof SentenceFilters) => ({
    value: filters[name],
    onChange: (value: string) => setFilters({ ...filters, [name]: value }),
  })
  return (
    <>
      <FilterBar>
        <TextField
          label="Tìm kiếm"
          type="search"
          placeholder="Nhập từ khóa..."
          onKeyDown={retryOnEnter}
          // Don't wait then, as in `SearchField`.
          onBlur={notifyParent}
          {...field('search')}
        />
        <ChoiceField
          label="Hiển thị"
          placeholder="Chọn mục hiển thị..."
          options={displayOptions}
          {...field('display_option')}
        />
        <ChoiceField
          label="Topic"
          placeholder="Chọn Topic..."
          options={(topics.data?.data ?? []).map(({ id, name }) => ({
            value: String(id),
            label: name,
          }))}
          load={topics}
          {...field('topic')}
        />
        <ChoiceField
          label="Cấp độ"
          placeholder="Chọn cấp độ..."
          options={LEVEL_OPTIONS}
          {...field('level')}
        />
        <Button look="secondary" onClick={() => setFilters(noFilters)}>
          Xóa bộ lọc
        </Button>
      </FilterBar>
      <div className="mb-3 empty:hidden">
        <IfLoadFailed of={topics}>Không thể tải danh sách topic.</IfLoadFailed>
      </div>
    </>
  )
}
