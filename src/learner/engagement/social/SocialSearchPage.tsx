import { FollowSuggestions } from './FollowSuggestions'
import { SocialPage } from './parts'
import { OwnStatsCard } from './SocialStatsCard'
import { UserSearchPanel } from './UserSearchPanel'

export default function SocialSearchPage() {
  return (
    <SocialPage
      title="Tìm kiếm người dùng"
      side={
        <>
          <OwnStatsCard />
          <FollowSuggestions limit={5} />
        </>
      }
    >
      <UserSearchPanel />
    </SocialPage>
  )
}
