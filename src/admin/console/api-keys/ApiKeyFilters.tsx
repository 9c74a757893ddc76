import { RotateCcw } from 'lucide-react'
import { FilterBar, Options } from '@/admin/kit/parts'
import { FilterButtons } from '@/admin/kit/filterForm'
import { Button } from '@/ui/Button'
import { SelectField, TextField } from '@/ui/fields'
import { Form } from '@/ui/Form'
import type { ApiProvider } from '../api-providers/types'
import { ProviderOptions } from './parts'
import { API_KEY_TYPES } from './types'

export const noFilters = { search: '', provider_id: '', is_active: '', key_type: '' }
type Filters = typeof noFilters

interface ApiKeyFiltersProps {
  filters: Filters
  providers: ApiProvider[]
  onChange: (filters: Filters) => void
  onApply: () => void
  onReset: () => void
  /** Undefined while no provider is selected. */
  onResetQuotas: (() => void) | undefined
}

export function ApiKeyFilters({
  filters,
  providers,
  onChange,
  onApply,
  onReset,
  onResetQuotas,
}: ApiKeyFiltersProps) {
  const getFieldProps = (name: keyof Filters) => ({
    value: filters[name],
    onChange: (value: string) => onChange({ ...filters, [name]: value }),
  })
  return (
    <Form onSubmit={onApply}>
      <FilterBar>
        <TextField
          label="Tìm kiếm"
          type="search"
          placeholder="Tìm theo tên..."
          {...getFieldProps('search')}
        />
        <SelectField label="Nhà cung cấp API" {...getFieldProps('provider_id')}>
          <option value="">Tất cả nhà cung cấp</option>
          <ProviderOptions of={providers} />
        </SelectField>
        <SelectField label="Trạng thái" {...getFieldProps('is_active')}>
          <option value="">Tất cả trạng thái</option>
          <option value="1">Đang hoạt động</option>
          <option value="0">Đã tắt</option>
        </SelectField>
        <SelectField label="Loại key" {...getFieldProps('key_type')}>
          <option value="">Tất cả loại</option>
          <Options of={API_KEY_TYPES} />
        </SelectField>
        <FilterButtons onReset={onReset}>
          {onResetQuotas && (
            <Button look="danger" onClick={onResetQuotas}>
              <RotateCcw aria-hidden className="size-5" /> Reset All Quotas
            </Button>
          )}
        </FilterButtons>
      </FilterBar>
    </Form>
  )
}
