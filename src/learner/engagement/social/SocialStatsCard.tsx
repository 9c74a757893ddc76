import { type ReactNode, useLayoutEffect } from 'react'
import { Link } from 'react-router'
import { addresses } from '@/addresses'
import { useSocial } from '@/session/SocialProvider'
import type { SocialStats } from '@/session/social'
import { FigureTiles } from '@/ui/FigureTiles'
import { useOnPageReopened } from '@/ui/pageReopened'
import { Card, Placeholder } from './parts'

interface SocialStatsCardProps {
  stats?: SocialStats | null
  /** Of another user, whose lists are not the learner's to open. */
  isProfilePage?: boolean
}

export function SocialStatsCard({ stats, isProfilePage = false }: SocialStatsCardProps) {
  const { loading } = useSocial()
  if (loading && !stats) {
    return (
      <Card>
        <Placeholder rows={3} />
      </Card>
    )
  }
  if (!stats) return null

  const counter = (
    label: string,
    count: number,
    address: string,
  ): [label: string, figure: ReactNode] => [
    label,
    isProfilePage ? (
      count
    ) : (
      // The whole tile is the link.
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
          counter('Người theo dõi', stats.followers_count, addresses.followers),
          counter('Đang theo dõi', stats.following_count, addresses.following),
          counter('Bạn bè', stats.mutual_follows_count, addresses.mutualFollows),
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

/** The learner's own counters, which are there once somebody has asked for them. */
export function OwnStatsCard() {
  const { socialStats, loadSocialStatsOnDemand } = useSocial()
  // Before the first drawing, so that the card has its place from the start.
  useLayoutEffect(() => void loadSocialStatsOnDemand(), [loadSocialStatsOnDemand])
  useOnPageReopened(loadSocialStatsOnDemand)
  return <SocialStatsCard stats={socialStats} />
}
