import { type ReactNode, useLayoutEffect } from 'react'
import { Link } from 'react-router'
import { addresses } from '@/addresses'
import { useSocial } from '@/session/SocialProvider'
import type { SocialStats } from '@/session/social'
import { FigureTiles } from '@/ui/FigureTiles'
import { useOnRetryRequest } from '@/ui/retry'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { Card, RowPlaceholders } from './parts'

interface SocialStatsCardProps {
  stats: SocialStats | null | undefined
  /** On profile pages, the counters aren't links, because learners can't open the lists of other users. */
  isProfilePage?: boolean
}

export function SocialStatsCard({ stats, isProfilePage = false }: SocialStatsCardProps) {
  const { loading } = useSocial()
  if (loading && !stats) {
    return (
      <Card>
        <RowPlaceholders rows={3} />
      </Card>
    )
  }
  if (!stats) return null

  const createFigure = (
    label: string,
    count: number,
    address: string,
  ): [label: string, figure: ReactNode] => [
    label,
    isProfilePage ? (
      count
    ) : (
      // The link covers the whole tile.
      <Link
        to={address}
        aria-label={`${label}: ${count}`}
        className="text-link after:absolute after:inset-0 hover:underline"
      >
        {count}
      </Link>
    ),
  ]
  return (
    <Card title="Thống kê xã hội">
      <FigureTiles
        figures={[
          createFigure('Người theo dõi', stats.followers_count, addresses.followers),
          createFigure('Đang theo dõi', stats.following_count, addresses.following),
          createFigure('Bạn bè', stats.mutual_follows_count, addresses.mutualFollows),
        ]}
      />
      {Boolean(stats.rank) && (
        <div className="mt-4 flex items-center justify-between rounded-xl bg-orange-50 p-3">
          <span className="text-sm">Xếp hạng hiện tại</span>
          <span className="text-right">
            <b className="text-xl">#{stats.rank}</b>
            {Boolean(stats.percentile) && (
              <span className="block text-xs text-slate-700">
                Top {stats.percentile}% người dùng
              </span>
            )}
          </span>
        </div>
      )}
    </Card>
  )
}

export function OwnStatsCard() {
  const { socialStats, loadSocialStatsOnDemand, refreshStats } = useSocial()
  // Start loading before the first paint, so that the placeholder reserves the card's space at once.
  useLayoutEffect(() => void loadSocialStatsOnDemand(), [loadSocialStatsOnDemand])
  useOnRetryRequest(loadSocialStatsOnDemand)
  useOnAppReturn(refreshStats)
  return <SocialStatsCard stats={socialStats} />
}
