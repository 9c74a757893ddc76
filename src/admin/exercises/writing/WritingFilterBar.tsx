import { FilterBar, Options } from '@/admin/kit/parts'
import { LessonFilter } from '@/admin/records/course/LessonFilter'
import { LEVEL_ID_OPTIONS } from '@/admin/records/level/options'
import { SelectField, TextField } from '@/ui/fields'
import { retryOnEnter } from '@/ui/SearchField'
import { type WritingFilters, WRITING_EXERCISE_TYPES, noFilters } from './types'

interface WritingFilterBarProps {
  filters: WritingFilters
  /** Changes filters and loads page 1. */
  onFilter: (filters: Partial<WritingFilters>) => void
  /** Changes filters without leaving the current page. */
  onChange: (filters: Partial<WritingFilters>) => void
  onSearch: (text: string) => void
}

export function WritingFilterBar({ filters, onFilter, onChange, onSearch }: WritingFilterBarProps) {
  const { lesson, search, audioType, isActive, levelId } = filters
  const select = (name: 'audioType' | 'isActive' | 'levelId') => ({
    value: filters[name],
    onChange: (value: string) => onFilter({ [name]: value }),
  })
  return (
    <>
      <LessonFilter
        lesson={lesson}
        filterFromFirstPage={onFilter}
        filterOnSamePage={onChange}
        onClear={
          Boolean(search || audioType || isActive || levelId || lesson) &&
          (() => onFilter(noFilters))
        }
      />
      <FilterBar>
        <TextField
          label="Tìm kiếm"
          type="search"
          placeholder="Tìm theo tiêu đề hoặc mô tả..."
          onKeyDown={retryOnEnter}
          value={search}
          onChange={onSearch}
        />
        <SelectField label="Loại Bài Học" {...select('audioType')}>
          <option value="">Tất cả Loại</option>
          <Options of={WRITING_EXERCISE_TYPES} />
        </SelectField>
        <SelectField label="Trạng Thái" {...select('isActive')}>
          <option value="">Tất cả</option>
          <option value="true">Đang hoạt động</option>
          <option value="false">Không hoạt động</option>
        </SelectField>
        <SelectField label="Cấp Độ" {...select('levelId')}>
          <option value="">Tất cả Cấp Độ</option>
          <Options of={LEVEL_ID_OPTIONS} />
        </SelectField>
      </FilterBar>
    </>
  )
}
