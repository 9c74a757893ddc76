/*
 * Shows the filters for achievements and keeps no state of its own. The current values come in
 * through `filters`, and the type, status and search fields each report only their own change, so
 * the owner must merge it into the other values.
 */
import { FilterBar, Options } from '@/admin/kit/parts'
import { SelectField, TextField } from '@/ui/fields'
import { SortField } from '../gamification/parts'
import { ACHIEVEMENT_TYPE_OPTIONS } from './types'

/**
 * An empty text means no restriction, as in the "all" options below. `is_active` is a text too,
 * "true" or "false", because it's the value of an option.
 */
export const noFilters = {
  type: '',
  is_active: '',
  search: '',
  sort_by: 'created_at',
  sort_direction: 'desc',
}
export type Filters = typeof noFilters

/**
 * Each value joins a field and a direction with a hyphen. The first one matches the defaults in
 * `noFilters`.
 */
const sortings = [
  { value: 'created_at-desc', label: 'Mới nhất' },
  { value: 'created_at-asc', label: 'Cũ nhất' },
  { value: 'name-asc', label: 'Tên A-Z' },
  { value: 'name-desc', label: 'Tên Z-A' },
  { value: 'requirement_value-asc', label: 'Yêu cầu thấp đến cao' },
  { value: 'requirement_value-desc', label: 'Yêu cầu cao đến thấp' },
]

interface AchievementFiltersProps {
  filters: Filters
  onChange: (change: Partial<Filters>) => void
}

export const AchievementFilters = ({ filters, onChange }: AchievementFiltersProps) => (
  <FilterBar>
    <SelectField label="Loại huy hiệu" value={filters.type} onChange={(type) => onChange({ type })}>
      <option value="">Tất cả loại</option>
      <Options of={ACHIEVEMENT_TYPE_OPTIONS} />
    </SelectField>
    <SelectField
      label="Trạng thái"
      value={filters.is_active}
      onChange={(is_active) => onChange({ is_active })}
    >
      <option value="">Tất cả trạng thái</option>
      <option value="true">Hoạt động</option>
      <option value="false">Không hoạt động</option>
    </SelectField>
    <SortField value={filters} options={sortings} onChange={onChange} />
    <TextField
      label="Tìm kiếm"
      type="search"
      placeholder="Tìm theo tên hoặc mô tả..."
      value={filters.search}
      onChange={(search) => onChange({ search })}
    />
  </FilterBar>
)
