import type { ReactNode } from 'react'
import { DetailCard, DetailValues } from '@/admin/kit/details'
import { ActiveBadge } from '@/admin/kit/parts'
import { formatPlaybackTime } from '@/admin/kit/playbackTime'

interface ExerciseDetailsProps {
  exercise: {
    description?: string | null
    level?: { name: string } | null
    audio_type?: string | null
    duration_seconds?: number | null
    is_active?: boolean | null
  }
  children?: ReactNode
}

/** Shows the properties that listening and writing exercises share. */
export const ExerciseDetails = ({
  exercise: { description, level, audio_type, duration_seconds, is_active },
  children,
}: ExerciseDetailsProps) => (
  <DetailCard title="Thông Tin Chi Tiết" className="mb-5">
    <DetailValues
      values={[
        ['Mô tả:', description || 'Không có mô tả'],
        ['Cấp độ:', level?.name ?? 'Chưa xác định'],
        [
          'Loại âm thanh:',
          audio_type ? audio_type[0]!.toUpperCase() + audio_type.slice(1) : 'Chưa xác định',
        ],
        ['Thời lượng:', formatPlaybackTime(duration_seconds)],
        ['Trạng thái:', <ActiveBadge key="active" isActive={is_active} />],
      ]}
    />
    {children}
  </DetailCard>
)
