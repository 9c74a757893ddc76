import { FollowSuggestions } from './FollowSuggestions'
import { LearningFeed } from './LearningFeed'
import { SocialPage } from './parts'
import { SocialLeaderboard } from './SocialLeaderboard'
import { OwnStatsCard } from './SocialStatsCard'

export default function SocialHubPage() {
  return (
    <SocialPage
      isHub
      title="Cộng đồng"
      side={
        <>
          <FollowSuggestions limit={5} />
          <SocialLeaderboard />
        </>
      }
    >
      <OwnStatsCard />
      <LearningFeed />
    </SocialPage>
  )
}
