import { fetchLevels } from '@/session/learnerProfile'
import { SelectField } from '@/ui/fields'
import { useLoaded } from '@/ui/useLoaded'
import { levelLabel } from './options'

interface LevelSelectProps {
  label?: string
  hasRequiredMark?: boolean
  value?: number | string | null
  /** Receives the level's id as text, or an empty text. */
  onChange: (id: string) => void
  error?: string
}

export function LevelSelect({
  label = 'Cấp độ',
  hasRequiredMark,
  value,
  onChange,
  error,
}: LevelSelectProps) {
  const { data, loading, failure } = useLoaded(null, fetchLevels)
  const loadError = failure ? 'Không thể tải danh sách cấp độ' : undefined
  const isControlled = value !== undefined // otherwise, the select keeps the user's choice itself
  return (
    <div>
      <SelectField
        label={label}
        hasRequiredMark={hasRequiredMark}
        disabled={loading}
        value={isControlled ? String(value ?? '') : undefined}
        onChange={onChange}
        errors={[loadError, error].filter((text) => text !== undefined)}
      >
        <option value="">Chọn cấp độ</option>
        {data?.data.map((level) => (
          <option key={level.id} value={level.id}>
            {levelLabel(level)}
          </option>
        ))}
      </SelectField>
      {loading && (
        <p role="status" className="mt-1 text-sm text-slate-600">
          Đang tải danh sách cấp độ...
        </p>
      )}
    </div>
  )
}
