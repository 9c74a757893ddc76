import { Search } from 'lucide-react'
import { useState } from 'react'
import { FilterBar } from '@/admin/kit/parts'
import { fetchAdminVocabularyCategories } from '@/admin/records/category/service'
import { LevelSelect } from '@/admin/records/level/LevelSelect'
import { Button } from '@/ui/Button'
import { ChoiceField } from '@/ui/ChoiceField'
import { TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'

export const noFilters = { search: '', category: '', level: '', display_option: '' }
export type Filters = typeof noFilters

const displayOptions = [
  { value: 'all', label: 'Tất cả' },
  { value: 'no_audio', label: 'Chưa có audio' },
  { value: 'no_definition', label: 'Chưa có định nghĩa' },
  { value: 'no_example', label: 'Chưa có ví dụ' },
  { value: 'no_ipa', label: 'Chưa có ipa' },
  { value: 'no_image', label: 'Chưa có hình ảnh' },
  { value: 'no_category', label: 'Chưa có danh mục' },
  { value: 'no_level', label: 'Chưa có level' },
  { value: 'is_active', label: 'Kích hoat' },
  { value: 'not_active', label: 'Vô hiệu' },
]

/** Filters that are applied only when the form is submitted. */
export function VocabularyFilterBar({
  onFilterChange,
}: {
  onFilterChange: (filters: Filters) => void
}) {
  const [filters, setFilters] = useState(noFilters)
  const categories = useLoaded(null, () =>
    fetchAdminVocabularyCategories({ is_active: true, per_page: 100 }),
  )
  const field = (name: keyof Filters) => ({
    value: filters[name],
    onChange: (value: string) => setFilters({ ...filters, [name]: value }),
  })
  const clear = () => {
    setFilters(noFilters)
    onFilterChange(noFilters)
  }
  return (
    <Form role="search" onSubmit={() => onFilterChange(filters)}>
      <FilterBar>
        <TextField
          label="Tìm kiếm"
          type="search"
          placeholder="Nhập từ khóa..."
          {...field('search')}
        />
        <ChoiceField
          label="Danh mục"
          placeholder="Chọn danh mục..."
          options={(categories.data?.data ?? []).map(({ id, name }) => ({
            value: String(id),
            label: name,
          }))}
          load={categories}
          {...field('category')}
        />
        <LevelSelect {...field('level')} />
        <ChoiceField
          label="Hiển thị"
          placeholder="Chọn mục hiển thị..."
          options={displayOptions}
          {...field('display_option')}
        />
        <div className="flex gap-2">
          <Button look="secondary" onClick={clear}>
            Xóa bộ lọc
          </Button>
          <Button type="submit">
            <Search aria-hidden className="size-5" /> Tìm kiếm
          </Button>
        </div>
      </FilterBar>
      <div className="mb-3 empty:hidden">
        <IfLoadFailed of={categories}>Không thể tải danh sách danh mục.</IfLoadFailed>
      </div>
      <p className="mb-2 text-xs text-slate-600">
        Nhấn Enter hoặc bấm "Tìm kiếm" để áp dụng bộ lọc
      </p>
    </Form>
  )
}
