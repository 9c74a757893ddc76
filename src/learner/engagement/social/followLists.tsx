import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { Card, LoadError, SocialPage } from './parts'
import { OwnStatsCard } from './SocialStatsCard'
import { updateFollowing } from './SocialUserCard'
import { SocialUserList } from './SocialUserList'
import { type UserPage, fetchFollowers, fetchFollowing, fetchMutualFollows } from './service'

interface FollowList {
  load: (page: number) => Promise<UserPage>
  title: string
  emptyMessage: string
  errorMessage: string
  /** If true, a user disappears from the list when the learner unfollows them. */
  hasOnlyFollowedUsers: boolean
}

const createFollowListPage = ({
  load,
  title,
  emptyMessage,
  errorMessage,
  hasOnlyFollowedUsers,
}: FollowList) =>
  function FollowListPage() {
    const { query, goToPage } = useListQuery({})
    const list = usePagedList({ query, load: ({ page }) => load(page), goToPage })

    const showFollowing = (userId: number, isFollowing: boolean) => {
      if (hasOnlyFollowedUsers && !isFollowing) list.removeRow(({ id }) => id === userId)
      else list.setRows((users) => updateFollowing(users, userId, isFollowing))
    }
    return (
      <SocialPage title={title} side={<OwnStatsCard />}>
        {list.failure ? (
          <Card title={`${title} (${list.total})`}>
            <LoadError of={list} text={errorMessage} />
          </Card>
        ) : (
          <SocialUserList
            title={title}
            total={list.total}
            users={list.rows}
            emptyMessage={emptyMessage}
            loading={list.loading}
            currentPage={query.page}
            lastPage={list.lastPage}
            onPageChange={goToPage}
            onFollowChange={showFollowing}
          />
        )}
      </SocialPage>
    )
  }

export const SocialFollowersPage = createFollowListPage({
  load: fetchFollowers,
  title: 'Người theo dõi',
  emptyMessage: 'Bạn chưa có người theo dõi nào',
  errorMessage: 'Không thể tải danh sách người theo dõi',
  hasOnlyFollowedUsers: false,
})

export const SocialFollowingPage = createFollowListPage({
  load: fetchFollowing,
  title: 'Đang theo dõi',
  emptyMessage: 'Bạn chưa theo dõi ai',
  errorMessage: 'Không thể tải danh sách đang theo dõi',
  hasOnlyFollowedUsers: true,
})

export const SocialMutualFollowsPage = createFollowListPage({
  load: fetchMutualFollows,
  title: 'Bạn bè',
  emptyMessage: 'Bạn chưa có bạn bè nào',
  errorMessage: 'Không thể tải danh sách bạn bè',
  hasOnlyFollowedUsers: true,
})
