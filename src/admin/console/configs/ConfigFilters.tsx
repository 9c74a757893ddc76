import type { ReactNode } from 'react'
import { FilterBar } from '@/admin/kit/parts'
import { SelectField } from '@/ui/fields'
import { SearchField } from '@/ui/SearchField'

/** Filters that are null aren't sent. */
export interface Filters {
  search: string
  group: string | null
  is_public: string | null
}

export const noFilters: Filters = { search: '', group: null, is_public: null }

interface ConfigFiltersProps {
  query: Filters
  /** The groups of the visible rows. */
  visibleGroups: string[]
  onChange: (part: Partial<Filters>) => void
  children: ReactNode
}

export const ConfigFilters = ({ query, visibleGroups, onChange, children }: ConfigFiltersProps) => (
  <FilterBar>
    <SearchField
      label="Search"
      placeholder="Search configurations..."
      pause={500}
      value={query.search}
      onSearch={(search) => onChange({ search })}
    />
    <SelectField
      label="Group"
      value={query.group ?? 'all'}
      onChange={(group) => onChange({ group: group === 'all' ? null : group })}
    >
      <option value="all">All Groups</option>
      {[...new Set([...visibleGroups, query.group])].map(
        (group) => group && <option key={group}>{group}</option>,
      )}
    </SelectField>
    <SelectField
      label="Visibility:"
      value={query.is_public ?? ''}
      onChange={(is_public) => onChange({ is_public: is_public || null })}
    >
      <option value="">All</option>
      <option value="true">Public</option>
      <option value="false">Private</option>
    </SelectField>
    {children}
  </FilterBar>
)
