/*
 * Offers the levels from the server in a select and reports the chosen id as text. The select is
 * disabled while the levels load, and a message appears below it if loading fails.
 */
import { fetchLevels } from '@/session/learnerProfile'
import { SelectField } from '@/ui/fields'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { levelLabel } from './options'

interface LevelSelectProps {
  label?: string
  hasRequiredMark?: boolean
  /**
   * Null selects the empty option, whereas `undefined` leaves the choice to the select itself. A
   * form that holds the value should therefore pass null or an empty text for "no level".
   */
  value?: number | string | null
  /** Receives the level's id as text, or an empty text. */
  onChange: (id: string) => void
  /**
   * Leave it `undefined` if there is no error, because even an empty text is passed on as one.
   */
  error?: string
}

export function LevelSelect({
  label = 'Cấp độ',
  hasRequiredMark,
  value,
  onChange,
  error,
}: LevelSelectProps) {
  const levels = useLoaded(null, fetchLevels)
  const isControlled = value !== undefined // otherwise, the select keeps the user's choice itself
  return (
    <div className="space-y-1">
      <SelectField
        label={label}
        hasRequiredMark={hasRequiredMark}
        disabled={levels.loading}
        value={isControlled ? String(value ?? '') : undefined}
        onChange={onChange}
        errors={error === undefined ? [] : [error]}
      >
        <option value="">Chọn cấp độ</option>
        {levels.data?.data.map((level) => (
          <option key={level.id} value={level.id}>
            {levelLabel(level)}
          </option>
        ))}
      </SelectField>
      {levels.loading && (
        <p role="status" className="text-sm text-slate-600">
          Đang tải danh sách cấp độ...
        </p>
      )}
      <IfLoadFailed of={levels}>Không thể tải danh sách cấp độ</IfLoadFailed>
    </div>
  )
}
