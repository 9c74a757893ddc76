import { ChartColumn } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { Tile } from '@/admin/kit/figures'
import { Modal } from '@/admin/kit/overlays'
import { Button } from '@/ui/Button'
import { useLoaded } from '@/ui/useLoaded'
import { Loading } from '@/ui/states'
import { toast } from '@/ui/toast'

const loadError = 'Không thể tải thống kê'

interface StatisticsProps<Stats> {
  load: () => Promise<Stats>
  getFigures: (stats: Stats) => [label: string, figure: ReactNode][]
}

/**
 * Opens a dialog with statistics, and loads them each time. If loading fails, the dialog shows the
 * statistics that were loaded last.
 */
export function StatisticsButton<Stats>({
  title,
  ...statistics
}: StatisticsProps<Stats> & { title: string }) {
  const [isOpen, setOpen] = useState(false)
  const [lastLoadedStats, setLastLoadedStats] = useState<Stats>()
  return (
    <>
      <Button look="secondary" onClick={() => setOpen(true)}>
        <ChartColumn aria-hidden className="size-5" /> Thống kê
      </Button>
      <Modal isOpen={isOpen} title={title} onClose={() => setOpen(false)}>
        <Statistics
          {...statistics}
          lastLoadedStats={lastLoadedStats}
          setLastLoadedStats={setLastLoadedStats}
        />
      </Modal>
    </>
  )
}

function Statistics<Stats>({
  load,
  getFigures,
  lastLoadedStats,
  setLastLoadedStats,
}: StatisticsProps<Stats> & {
  lastLoadedStats?: Stats
  setLastLoadedStats: (stats: Stats) => void
}) {
  const { loading } = useLoaded(
    null,
    () => load().then(setLastLoadedStats),
    () => toast.error(loadError),
  )
  if (loading) return <Loading />
  if (!lastLoadedStats) return <p>{loadError}</p>
  return (
    <div className="grid gap-3 sm:grid-cols-2">
      {getFigures(lastLoadedStats).map(([label, figure]) => (
        <Tile key={label} label={label} value={figure} />
      ))}
    </div>
  )
}
