import { Button } from '@/ui/Button'
import { SelectField, TextField } from '@/ui/fields'
import { FilterBar, Options } from '@/admin/kit/parts'
import { LessonChoice } from '@/admin/records/course/LessonChoice'
import type { Lesson } from '@/records/course'
import type { WritingQuery } from './service'
import { WRITING_EXERCISE_TYPES } from './types'

export const noFilters = { search: '', lessonId: '', audioType: '', isActive: '', levelId: '' }

interface WritingFilterBarProps {
  filters: WritingQuery
  lesson: Lesson | null
  onLessonChange: (lesson: Lesson | null) => void
  onSearch: (text: string) => void
  onFilter: (filters: Partial<typeof noFilters>) => void
  onClear: () => void
}

export function WritingFilterBar({
  filters,
  lesson,
  onLessonChange,
  onSearch,
  onFilter,
  onClear,
}: WritingFilterBarProps) {
  const { search, audioType, isActive, levelId } = filters
  return (
    <>
      <div className="mb-2 flex min-h-11 items-center justify-between gap-3">
        <h2 className="font-semibold">Bộ lọc</h2>
        {(search || audioType || isActive || levelId || lesson) && (
          <Button look="quiet" onClick={onClear}>
            Xóa tất cả
          </Button>
        )}
      </div>
      <FilterBar>
        <LessonChoice lesson={lesson} onChange={onLessonChange} />
        <TextField
          label="Tìm kiếm"
          type="search"
          placeholder="Tìm theo tiêu đề hoặc mô tả..."
          value={search}
          onChange={onSearch}
        />
        <SelectField
          label="Loại Bài Học"
          value={audioType}
          onChange={(chosen) => onFilter({ audioType: chosen })}
        >
          <option value="">Tất cả Loại</option>
          <Options of={WRITING_EXERCISE_TYPES} />
        </SelectField>
        <SelectField
          label="Trạng Thái"
          value={isActive}
          onChange={(chosen) => onFilter({ isActive: chosen })}
        >
          <option value="">Tất cả</option>
          <option value="true">Đang hoạt động</option>
          <option value="false">Không hoạt động</option>
        </SelectField>
        <SelectField
          label="Cấp Độ"
          value={levelId}
          onChange={(chosen) => onFilter({ levelId: chosen })}
        >
          <option value="">Tất cả Cấp Độ</option>
          {['A1', 'A2', 'B1', 'B2', 'C1', 'C2'].map((code, i) => (
            <option key={code} value={i + 1}>
              {code}
            </option>
          ))}
        </SelectField>
      </FilterBar>
    </>
  )
}
