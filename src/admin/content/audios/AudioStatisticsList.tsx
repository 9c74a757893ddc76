import { type AudioStatistics, audioOwnerLabel } from '@/admin/records/audio/types'
import { Tile } from '@/admin/kit/figures'

export const AudioStatisticsList = ({ stats }: { stats: AudioStatistics }) => (
  <div className="space-y-5">
    <div className="grid grid-cols-2 gap-3">
      <Tile label="Tổng số audio" value={stats.total} />
      <Tile label="Audio mặc định" value={stats.default_count} />
    </div>
    <Counts title="Theo giọng đọc" counts={Object.entries(stats.by_voice ?? {})} />
    <Counts
      title="Theo loại đối tượng"
      counts={Object.entries(stats.by_audioable_type ?? {}).map(([type, count]) => [
        audioOwnerLabel(type),
        count,
      ])}
    />
  </div>
)

const Counts = ({ title, counts }: { title: string; counts: [name: string, count: number][] }) => (
  <section>
    <h3 className="mb-2 font-semibold">{title}</h3>
    <dl className="divide-y divide-line text-sm">
      {counts.map(([name, count]) => (
        <div key={name} className="flex justify-between gap-3 py-1.5">
          <dt>{name}</dt>
          <dd className="font-medium">{count}</dd>
        </div>
      ))}
    </dl>
  </section>
)
