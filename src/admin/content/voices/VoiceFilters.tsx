import { Options } from '@/admin/kit/parts'
import { FilterForm, type FilterFormProps } from '@/admin/kit/filterForm'
import { VOICE_GENDER_OPTIONS } from '@/admin/records/voice/types'
import { SelectField, TextField } from '@/ui/fields'

export const noFilters = { search: '', gender: '', active: '', per_page: '15' }
export type Filters = typeof noFilters

export const VoiceFilters = (props: FilterFormProps<Filters>) => (
  <FilterForm {...props}>
    {(getFieldProps) => (
      <>
        <TextField
          label="Tìm kiếm"
          type="search"
          placeholder="Tìm theo tên giọng đọc..."
          {...getFieldProps('search')}
        />
        <SelectField label="Giới tính" {...getFieldProps('gender')}>
          <option value="">Tất cả giới tính</option>
          <Options of={VOICE_GENDER_OPTIONS} />
        </SelectField>
        <SelectField label="Trạng thái" {...getFieldProps('active')}>
          <option value="">Tất cả trạng thái</option>
          <option value="1">Đang hoạt động</option>
          <option value="0">Đã tắt</option>
        </SelectField>
      </>
    )}
  </FilterForm>
)
