/*
 * Loads the overall affiliate figures and shows them as tiles, a ranking of links and summary
 * shares, with a button to load them again. Failure, loading and success are handled in that
 * order, and figures appear only in the last case. The averages and percentages are computed here
 * from the totals in the response.
 */
import { Tile } from '@/admin/kit/figures'
import { formatNumber } from '@/admin/kit/formats'
import { toArray } from '@/api/responses'
import { Button } from '@/ui/Button'
import { IfLoadFailed } from '@/admin/kit/LoadFailure'
import { useLoaded } from '@/ui/useLoaded'
import { ProgressBar } from '@/ui/ProgressBar'
import { Loading } from '@/ui/states'
import { fetchAdminAffiliateStatistics } from './service'

/**
 * Gives one decimal: 3 of 8 becomes "37.5%". The test for a positive whole avoids a division by
 * zero, which would print "NaN%" or "Infinity%".
 */
const formatShare = (part: number, whole: number) =>
  part > 0 && whole > 0 ? `${((part / whole) * 100).toFixed(1)}%` : '0%'

export function AdminAffiliateStatisticsPanel() {
  const statistics = useLoaded(null, fetchAdminAffiliateStatistics)
  const { data } = statistics
  // Don't show the previous figures after a failed reload: they would look current.
  if (statistics.failure) {
    return <IfLoadFailed of={statistics}>Không thể tải thống kê</IfLoadFailed>
  }
  // While loading, even figures that are already there are hidden, so a reload replaces the whole
  // panel, including its button.
  if (statistics.loading || !data) return <Loading />
  // Figures missing from the response count as 0, which the divisions below guard against.
  const total_links = data.total_links ?? 0
  const active_links = data.active_links ?? 0
  const total_clicks = data.total_clicks ?? 0
  const top_performing = toArray(data.top_performing)
  // Rounded to a whole number for both the text and the bar: 2 active links of 3 give 67. Without
  // links it is 0 rather than NaN.
  const activePercent = total_links ? Math.round((active_links * 100) / total_links) : 0
  // Rank numbers follow the order of the response, as nothing is sorted here. Each link's share is
  // taken of all clicks, not of those in the table, so the column needn't add up to 100%.
  return (
    <div className="space-y-5">
      <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
        <Tile label="Tổng số links" value={total_links} />
        <Tile label="Links đang hoạt động" value={active_links} />
        <Tile label="Tổng số clicks" value={total_clicks} />
        <Tile
          label="Click trung bình"
          value={total_links ? Math.round(total_clicks / total_links) : 0}
        />
      </div>
      {top_performing.length > 0 && (
        <section>
          <h3 className="mb-2 font-semibold">Top 5 Links có hiệu suất cao nhất</h3>
          <table className="w-full text-sm">
            <thead>
              <tr className="border-b border-line text-left">
                <th className="py-2">Tiêu đề</th>
                <th>Số clicks</th>
                <th>Tỷ lệ</th>
              </tr>
            </thead>
            <tbody>
              {top_performing.map(({ id, title, click_count }, i) => (
                <tr key={id} className="border-b border-line">
                  <td className="py-2 break-words">
                    <span className="mr-2 rounded-full bg-slate-200 px-2 py-0.5">{i + 1}</span>
                    {title}
                  </td>
                  <td>{formatNumber(click_count)}</td>
                  <td>{formatShare(click_count ?? 0, total_clicks)}</td>
                </tr>
              ))}
            </tbody>
          </table>
        </section>
      )}
      <div className="grid gap-4 sm:grid-cols-2">
        <section className="rounded-xl border border-line p-4">
          <h3 className="mb-2 flex justify-between font-semibold">
            Tỷ lệ hoạt động <span>{activePercent}%</span>
          </h3>
          <ProgressBar percent={activePercent} />
        </section>
        <section className="rounded-xl border border-line p-4">
          <h3 className="flex justify-between font-semibold">
            Hiệu quả tổng thể <span>{formatShare(total_clicks, total_links)}</span>
          </h3>
          <p className="text-sm text-slate-600">Click rate trung bình</p>
        </section>
      </div>
      <Button look="secondary" onClick={statistics.reload}>
        Cập nhật thống kê
      </Button>
    </div>
  )
}
