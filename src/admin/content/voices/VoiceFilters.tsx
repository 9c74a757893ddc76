import { Filter } from 'lucide-react'
import { FilterBar, Options } from '@/admin/kit/parts'
import { Button } from '@/ui/Button'
import { SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import { VOICE_GENDER_OPTIONS } from '@/admin/records/voice/types'

export const noFilters = { search: '', gender: '', active: '', per_page: '15' }
export type Filters = typeof noFilters

interface VoiceFiltersProps {
  filters: Filters
  onChange: (filters: Filters) => void
  onApply: () => void
}

export function VoiceFilters({ filters, onChange, onApply }: VoiceFiltersProps) {
  const filter = (name: keyof Filters) => ({
    value: filters[name],
    onChange: (value: string) => onChange({ ...filters, [name]: value }),
  })
  return (
    <Form onSubmit={onApply}>
      <FilterBar>
        <TextField
          label="Tìm kiếm"
          type="search"
          placeholder="Tìm theo tên giọng đọc..."
          {...filter('search')}
        />
        <SelectField label="Giới tính" {...filter('gender')}>
          <option value="">Tất cả giới tính</option>
          <Options of={VOICE_GENDER_OPTIONS} />
        </SelectField>
        <SelectField label="Trạng thái" {...filter('active')}>
          <option value="">Tất cả trạng thái</option>
          <option value="1">Đang hoạt động</option>
          <option value="0">Đã tắt</option>
        </SelectField>
        <SelectField label="Số lượng" {...filter('per_page')}>
          {['10', '15', '25', '50'].map((size) => (
            <option key={size}>{size}</option>
          ))}
        </SelectField>
        <div className="flex gap-3">
          <Button type="submit">
            <Filter aria-hidden className="size-5" /> Lọc
          </Button>
          <Button look="secondary" onClick={() => onChange(noFilters)}>
            Đặt lại
          </Button>
        </div>
      </FilterBar>
    </Form>
  )
}
