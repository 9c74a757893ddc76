import { Options } from '@/admin/kit/parts'
import { FilterForm, type FilterFormProps } from '@/admin/kit/filterForm'
import { AUDIO_OWNER_TYPES } from '@/admin/records/audio/types'
import type { Voice } from '@/admin/records/voice/types'
import { SelectField, TextField } from '@/ui/fields'

export const noFilters = {
  search: '',
  voice_id: '',
  audioable_type: '',
  is_default: '',
  per_page: '15',
}
export type Filters = typeof noFilters

export const AudioFilters = ({
  voices,
  ...props
}: FilterFormProps<Filters> & { voices: Voice[] }) => (
  <FilterForm {...props}>
    {(getFieldProps) => (
      <>
        <TextField
          label="Tìm kiếm"
          type="search"
          placeholder="Tìm theo URL audio..."
          {...getFieldProps('search')}
        />
        <SelectField label="Giọng đọc" {...getFieldProps('voice_id')}>
          <option value="">Tất cả giọng đọc</option>
          <Options of={voices.map(({ id, name }) => ({ value: String(id), label: name }))} />
        </SelectField>
        <SelectField label="Loại đối tượng" {...getFieldProps('audioable_type')}>
          <option value="">Tất cả loại</option>
          <Options of={AUDIO_OWNER_TYPES} />
        </SelectField>
        <SelectField label="Trạng thái mặc định" {...getFieldProps('is_default')}>
          <option value="">Tất cả</option>
          <option value="1">Mặc định</option>
          <option value="0">Không mặc định</option>
        </SelectField>
      </>
    )}
  </FilterForm>
)
