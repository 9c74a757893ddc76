import { useState } from 'react'
import { useAuth } from '@/session/AuthProvider'
import { ChoiceBar } from '@/ui/ChoiceBar'
import { KeepHeight } from '@/ui/KeepHeight'
import { useLoaded } from '@/ui/useLoaded'
import { useOnAppReturn } from '@/ui/useOnAppReturn'
import { Card, LoadError, RowPlaceholders, UserLink, UserPicture } from './parts'
import { type Period, type SocialLeaderboardEntry, fetchSocialLeaderboard } from './service'

interface SocialLeaderboardRowProps {
  user: SocialLeaderboardEntry['user']
  rank: number
  totalXp: number
  isCurrentUser: boolean
}

const SocialLeaderboardRow = ({
  user,
  rank,
  totalXp,
  isCurrentUser,
}: SocialLeaderboardRowProps) => (
  <li
    className={`flex flex-wrap items-center justify-end gap-x-3 rounded-lg border-l-4 px-2 py-2.5 ${rank <= 3 ? 'border-yellow-400' : 'border-transparent'} ${isCurrentUser ? 'bg-blue-50' : ''}`}
  >
    <span
      className={`flex size-7 shrink-0 items-center justify-center rounded-full text-sm font-semibold ${rank <= 3 ? 'bg-yellow-300 text-yellow-950' : 'text-slate-600'}`}
    >
      {rank}
    </span>
    <UserPicture user={user} className="size-9" />
    <p className="min-w-16 grow basis-0">
      <UserLink user={user} /> {isCurrentUser && '(Bạn)'}
    </p>
    <p className="shrink-0 text-right text-sm">
      <b>{totalXp} điểm</b>
      {user && user.streak_days > 0 && (
        <span className="block text-xs text-slate-600">{user.streak_days} ngày liên tục</span>
      )}
    </p>
  </li>
)

export function SocialLeaderboard() {
  const { user } = useAuth()
  const [period, setPeriod] = useState<Period>('week')
  const leaderboard = useLoaded(period, (requestedPeriod) =>
    fetchSocialLeaderboard(requestedPeriod, 20),
  )
  const { data: entries = [], loading, failure } = leaderboard
  useOnAppReturn(leaderboard.refreshUnlessLoading)
  return (
    <Card title="Bảng xếp hạng">
      <KeepHeight while={loading}>
        {failure ? (
          <LoadError of={leaderboard} text="Không thể tải bảng xếp hạng" />
        ) : loading ? (
          <RowPlaceholders rows={10} />
        ) : (
          <>
            <ChoiceBar
              label="Khoảng thời gian"
              value={period}
              onChange={setPeriod}
              choices={[
                { value: 'week', label: 'Tuần' },
                { value: 'month', label: 'Tháng' },
                { value: 'all', label: 'Tổng' },
              ]}
            />
            {entries.length === 0 && (
              <p className="py-8 text-center text-slate-600">
                Chưa có dữ liệu xếp hạng cho giai đoạn này.
              </p>
            )}
            <ol className="mt-3 space-y-1">
              {entries.map((entry, index) => (
                <SocialLeaderboardRow
                  key={entry.user?.id ?? `place ${index}`}
                  user={entry.user}
                  rank={index + 1}
                  totalXp={entry.total_xp}
                  isCurrentUser={entry.user?.id === user?.id}
                />
              ))}
            </ol>
          </>
        )}
      </KeepHeight>
    </Card>
  )
}
