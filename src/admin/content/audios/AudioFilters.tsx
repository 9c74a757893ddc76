import { Filter } from 'lucide-react'
import { FilterBar, Options } from '@/admin/kit/parts'
import { AUDIO_OWNER_TYPES } from '@/admin/records/audio/types'
import type { Voice } from '@/admin/records/voice/types'
import { Button } from '@/ui/Button'
import { SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'

export const noFilters = {
  search: '',
  voice_id: '',
  audioable_type: '',
  is_default: '',
  per_page: '15',
}
export type Filters = typeof noFilters

interface AudioFiltersProps {
  voices: Voice[]
  filters: Filters
  onChange: (filters: Filters) => void
  onApply: () => void
}

export function AudioFilters({ voices, filters, onChange, onApply }: AudioFiltersProps) {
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
          placeholder="Tìm theo URL audio..."
          {...filter('search')}
        />
        <SelectField label="Giọng đọc" {...filter('voice_id')}>
          <option value="">Tất cả giọng đọc</option>
          {voices.map(({ id, name }) => (
            <option key={id} value={id}>
              {name}
            </option>
          ))}
        </SelectField>
        <SelectField label="Loại đối tượng" {...filter('audioable_type')}>
          <option value="">Tất cả loại</option>
          <Options of={AUDIO_OWNER_TYPES} />
        </SelectField>
        <SelectField label="Trạng thái mặc định" {...filter('is_default')}>
          <option value="">Tất cả</option>
          <option value="1">Mặc định</option>
          <option value="0">Không mặc định</option>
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
