import { useLoaded } from '@/ui/useLoaded'
import { Card, LoadError, RowPlaceholders } from './parts'
import { SocialUserCard, updateFollowing } from './SocialUserCard'
import { fetchSuggestedUsers } from './service'

interface FollowSuggestionsProps {
  limit?: number
  onFollowChange?: () => void
}

export function FollowSuggestions({ limit = 5, onFollowChange }: FollowSuggestionsProps) {
  const loaded = useLoaded(limit, fetchSuggestedUsers)
  const { data: users = [], setData, loading, failure } = loaded
  if (!loading && !failure && users.length === 0) return null
  return (
    <Card title="Gợi ý theo dõi">
      {failure ? (
        <LoadError of={loaded} text="Không thể tải gợi ý người dùng" />
      ) : loading ? (
        <RowPlaceholders rows={limit} />
      ) : (
        <ul className="divide-y divide-line">
          {users.map((user) => (
            <SocialUserCard
              key={user.id}
              user={user}
              onFollowChange={(id, isFollowing) => {
                setData((old = []) => updateFollowing(old, id, isFollowing))
                onFollowChange?.()
              }}
            />
          ))}
        </ul>
      )}
    </Card>
  )
}
