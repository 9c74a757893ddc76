import { AudioLines, CircleCheck, CircleX, Mic } from 'lucide-react'
import type { ReactNode } from 'react'
import { Tile } from '@/admin/kit/figures'
import type { VoiceStats } from '@/admin/records/voice/types'

const Heading = ({ children }: { children: ReactNode }) => (
  <h2 className="mt-5 mb-3 font-semibold">{children}</h2>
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
      <div aria-hidden className="animate-pulse pb-6 space-y-3">
        <div className="h-6 w-48 rounded bg-slate-200" />
        <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
          {['a', 'b', 'c', 'd'].map((tile) => (
            <div key={tile} className="h-21 rounded-xl bg-slate-200" />
          ))}
        </div>
      </div>
    )
  }
  if (!stats) return null

  const { with_audios, without_audios, by_gender } = stats
  const total = stats.total ?? 0
  const share = (part: number | null | undefined) => ({ width: `${((part ?? 0) / total) * 100}%` })
  return (
    <section className="pb-6">
      <Heading>Thống kê giọng đọc</Heading>
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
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
      </div>
      {by_gender && (
        <>
          <Heading>Phân bố theo giới tính</Heading>
          <div className="grid grid-cols-3 gap-3">
            <Tile label="Nam" value={by_gender.male} />
            <Tile label="Nữ" value={by_gender.female} />
            <Tile label="Trung tính" value={by_gender.neutral} />
          </div>
        </>
      )}
      {with_audios !== undefined && without_audios !== undefined && (
        <>
          <Heading>Sử dụng audio</Heading>
          <div className="flex h-3 overflow-hidden rounded-full bg-slate-200">
            {total > 0 && (
              <>
                <div
                  title={`Có audio: ${with_audios}`}
                  style={share(with_audios)}
                  className="bg-green-600"
                />
                <div
                  title={`Không có audio: ${without_audios}`}
                  style={share(without_audios)}
                  className="bg-red-600"
                />
              </>
            )}
          </div>
          <p className="mt-1 flex justify-between text-sm">
            <span>Có audio: {with_audios}</span>
            <span>Không có audio: {without_audios}</span>
          </p>
        </>
      )}
    </section>
  )
}
