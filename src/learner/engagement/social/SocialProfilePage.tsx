import { useParams } from 'react-router'
import { FigureTiles } from '@/ui/FigureTiles'
import { Notice } from '@/ui/Notice'
import { useLoaded } from '@/ui/useLoaded'
import { FollowButton } from './FollowButton'
import {
  Card,
  FollowBadges,
  LoadError,
  RowPlaceholders,
  SocialPage,
  UserPicture,
  formatShortDate,
} from './parts'
import { SocialStatsCard } from './SocialStatsCard'
import { fetchSocialProfile } from './service'

export default function SocialProfilePage() {
  const { userId = '' } = useParams()
  // The key resets the page for another user, so that late responses for the previous one are ignored.
  return <Profile key={userId} userId={userId} />
}

function Profile({ userId }: { userId: string }) {
  const loaded = useLoaded(userId, fetchSocialProfile)
  const { data: profile, setData, loading, failure } = loaded
  if (failure || loading || !profile) {
    return (
      <SocialPage>
        {failure ? (
          <LoadError of={loaded} text="Không thể tải thông tin người dùng" />
        ) : loading ? (
          <Card>
            <RowPlaceholders rows={3} />
          </Card>
        ) : (
          <Notice kind="error">Không tìm thấy thông tin người dùng</Notice>
        )}
      </SocialPage>
    )
  }

  const showFollowing = (is_following: boolean) =>
    setData((old) => old && { ...old, is_following, is_mutual: is_following && old.is_follower })
  const { learning_stats: learning } = profile
  return (
    <SocialPage
      title="Hồ sơ người dùng"
      side={<SocialStatsCard stats={profile.social_stats} isProfilePage />}
    >
      <Card>
        <div className="flex flex-wrap items-center gap-4">
          <UserPicture user={profile} className="size-20" />
          <div className="min-w-40 grow space-y-1">
            <h2 className="text-xl font-bold wrap-anywhere">{profile.name}</h2>
            <p className="flex flex-wrap items-center gap-2 text-sm text-slate-600">
              <FollowBadges user={profile} />
              <span>Tham gia: {formatShortDate(profile.created_at)}</span>
            </p>
          </div>
          {!profile.is_self && (
            <FollowButton
              userId={profile.id}
              isFollowing={profile.is_following}
              onChange={showFollowing}
            />
          )}
        </div>
      </Card>
      {learning && (
        <Card title="Thống kê học tập">
          <FigureTiles
            figures={[
              ['Tổng điểm XP', learning.total_xp],
              ['Cấp độ hiện tại', learning.current_level],
              ['Xu', learning.coins],
            ]}
          />
        </Card>
      )}
    </SocialPage>
  )
}
