import { FollowButton } from './FollowButton'
import { FollowBadges, UserLink, UserPicture, formatShortDate } from './parts'
import type { SocialUser } from './service'

export type OnFollowChange = (userId: number, isFollowing: boolean) => void

interface SocialUserCardProps {
  user: SocialUser
  onFollowChange: OnFollowChange
}

export const SocialUserCard = ({ user, onFollowChange }: SocialUserCardProps) => (
  <li className="flex flex-wrap items-center justify-end gap-2 py-3 sm:gap-3">
    <UserPicture user={user} />
    <div className="min-w-16 grow basis-0">
      <p className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <UserLink user={user} />
        <FollowBadges user={user} />
      </p>
      {user.followed_at && (
        <p className="text-sm text-slate-600">Theo dõi từ: {formatShortDate(user.followed_at)}</p>
      )}
    </div>
    {!user.is_self && (
      <FollowButton
        userId={user.id}
        isFollowing={user.is_following}
        onChange={(isFollowing) => onFollowChange(user.id, isFollowing)}
      />
    )}
  </li>
)

/** Returns the list with a new value of `is_following` for one user. */
export const updateFollowing = (
  users: SocialUser[],
  userId: number,
  is_following: boolean,
): SocialUser[] => users.map((user) => (user.id === userId ? { ...user, is_following } : user))
