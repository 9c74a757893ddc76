import { useListQuery, usePagedList } from '@/ui/usePagedList'
import { Card, Failure, SocialPage } from './parts'
import { OwnStatsCard } from './SocialStatsCard'
import { withFollowing } from './SocialUserCard'
import { SocialUserList } from './SocialUserList'
import {
  type UserPage,
  fetchFollowers,
  fetchFollowing,
  fetchMutualFollows,
  refusalOr,
} from './service'

interface FollowList {
  load: (page: number) => Promise<UserPage>
  title: string
  empty: string
  failed: string
  /** Whom the learner stops following has no place in it any more. */
  isOfFollowed: boolean
}

const listPage = ({ load, title, empty, failed, isOfFollowed }: FollowList) =>
  function FollowListPage() {
    const { query, goToPage } = useListQuery({})
    const list = usePagedList({ query, load: ({ page }) => load(page), goToPage })

    const changeFollowing = (userId: number, isFollowing: boolean) => {
      if (isOfFollowed && !isFollowing)
        list.setRows((users) => users.filter(({ id }) => id !== userId))
      else list.setRows(withFollowing(userId, isFollowing))
    }
    return (
      <SocialPage title={title} side={<OwnStatsCard />}>
        {list.failure && !list.loading ? (
          <Card title={`${title} (${list.total})`}>
            <Failure text={refusalOr(list.failure, failed)} />
          </Card>
        ) : (
          <SocialUserList
            title={title}
            total={list.total}
            users={list.rows}
            emptyMessage={empty}
            loading={list.loading}
            currentPage={list.currentPage}
            lastPage={list.lastPage}
            onPageChange={goToPage}
            onFollowChange={changeFollowing}
          />
        )}
      </SocialPage>
    )
  }

export const SocialFollowersPage = listPage({
  load: fetchFollowers,
  title: 'Người theo dõi',
  empty: 'Bạn chưa có người theo dõi nào',
  failed: 'Không thể tải danh sách người theo dõi',
  isOfFollowed: false,
})

export const SocialFollowingPage = listPage({
  load: fetchFollowing,
  title: 'Đang theo dõi',
  empty: 'Bạn chưa theo dõi ai',
  failed: 'Không thể tải danh sách đang theo dõi',
  isOfFollowed: true,
})

export const SocialMutualFollowsPage = listPage({
  load: fetchMutualFollows,
  title: 'Bạn bè',
  empty: 'Bạn chưa có bạn bè nào',
  failed: 'Không thể tải danh sách bạn bè',
  isOfFollowed: true,
})
