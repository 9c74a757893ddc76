import { useState } from 'react'
import { FollowSuggestions } from './FollowSuggestions'
import { LearningFeed } from './LearningFeed'
import { SocialPage } from './parts'
import { SocialLeaderboard } from './SocialLeaderboard'
import { OwnStatsCard } from './SocialStatsCard'

export default function SocialHubPage() {
  const [followChangeCount, setFollowChangeCount] = useState(0)
  return (
    <SocialPage
      isHub
      title="Cộng đồng"
      side={
        <>
          <FollowSuggestions
            limit={5}
            onFollowChange={() => setFollowChangeCount(followChangeCount + 1)}
          />
          <SocialLeaderboard />
        </>
      }
    >
      <OwnStatsCard />
      <LearningFeed followChangeCount={followChangeCount} />
    </SocialPage>
  )
}
