import { useLoaded } from '@/ui/useLoaded'
import { Card, Failure, Placeholder } from './parts'
import { SocialUserCard, withFollowing } from './SocialUserCard'
import { fetchSuggestedUsers, refusalOr } from './service'

interface FollowSuggestionsProps {
  limit?: number
  onFollowChange?: () => void
}

export function FollowSuggestions({ limit = 5, onFollowChange }: FollowSuggestionsProps) {
  const { data: users = [], setData, loading, failure } = useLoaded(limit, fetchSuggestedUsers)
  if (!loading && !failure && users.length === 0) return null
  return (
    <Card title="Gợi ý theo dõi">
      {loading ? (
        <Placeholder rows={limit} />
      ) : failure ? (
        <Failure text={refusalOr(failure, 'Không thể tải gợi ý người dùng')} />
      ) : (
        <ul className="divide-y divide-line">
          {users.map((user) => (
            <SocialUserCard
              key={user.id}
              user={user}
              onFollowChange={(id, isFollowing) => {
                setData((old = []) => withFollowing(id, isFollowing)(old))
                onFollowChange?.()
              }}
            />
          ))}
        </ul>
      )}
    </Card>
  )
}
