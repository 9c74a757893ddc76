import { AudioLines, CircleCheck, CircleX, Mic } from 'lucide-react'
import type { ReactNode } from 'react'
import { Tile, Tiles } from '@/admin/kit/figures'
import type { VoiceStats } from '@/admin/records/voice/types'

const Group = ({ title, children }: { title: string; children: ReactNode }) => (
  <div className="gap-3 xl:flex xl:items-center xl:first:w-full xl:last:grow">
    <h2 className="mb-2 shrink-0 text-sm font-semibold xl:mb-3">{title}</h2>
    {children}
  </div>
)

export function VoiceStatsPanel({
  stats,
  loading = false,
}: {
  stats?: VoiceStats
  loading?: boolean
}) {
  if (loading) {
    return (
      // as high as the statistics
      <div
        aria-hidden
        className="mb-3 h-96.5 animate-pulse rounded-xl bg-slate-200 md:h-69.5 lg:h-57 xl:h-27"
      />
    )
  }
  if (!stats) return null

  const { with_audios, without_audios, by_gender } = stats
  const total = stats.total ?? 0
  const getWidthStyle = (part: number | null | undefined) => ({
    width: `${((part ?? 0) / total) * 100}%`,
  })
  return (
    <section className="mb-3 gap-x-6 xl:flex xl:flex-wrap">
      <Group title="Thống kê giọng đọc">
        <Tiles>
          <Tile
            icon={<Mic className="text-brand-strong" />}
            label="Tổng số giọng đọc"
            value={total}
          />
          <Tile
            icon={<CircleCheck className="text-green-700" />}
            label="Đang hoạt động"
            value={stats.active}
          />
          <Tile icon={<CircleX className="text-red-700" />} label="Đã tắt" value={stats.inactive} />
          <Tile
            icon={<AudioLines className="text-blue-700" />}
            label="Có audio"
            value={with_audios}
          />
        </Tiles>
      </Group>
      {by_gender && (
        <Group title="Phân bố theo giới tính">
          <Tiles columns={3}>
            <Tile label="Nam" value={by_gender.male} />
            <Tile label="Nữ" value={by_gender.female} />
            <Tile label="Trung tính" value={by_gender.neutral} />
          </Tiles>
        </Group>
      )}
      {with_audios != null && without_audios != null && (
        <Group title="Sử dụng audio">
          <div className="mb-3 grow">
            <div className="flex h-3 overflow-hidden rounded-full bg-slate-200">
              {total > 0 && (
                <>
                  <div
                    title={`Có audio: ${with_audios}`}
                    style={getWidthStyle(with_audios)}
                    className="bg-green-600"
                  />
                  <div
                    title={`Không có audio: ${without_audios}`}
                    style={getWidthStyle(without_audios)}
                    className="bg-red-600"
                  />
                </>
              )}
            </div>
            <p className="mt-1 flex justify-between text-sm">
              <span>Có audio: {with_audios}</span>
              <span>Không có audio: {without_audios}</span>
            </p>
          </div>
        </Group>
      )}
    </section>
  )
}
