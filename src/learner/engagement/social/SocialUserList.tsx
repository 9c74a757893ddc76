import { KeepHeight } from '@/ui/KeepHeight'
import { Pagination } from '@/ui/Pagination'
import { Loading } from '@/ui/states'
import { Card } from './parts'
import { type OnFollowChange, SocialUserCard } from './SocialUserCard'
import type { SocialUser } from './service'

interface SocialUserListProps {
  title: string
  total: number
  users: SocialUser[]
  emptyMessage: string
  loading: boolean
  currentPage: number
  lastPage: number
  onPageChange: (page: number) => void
  onFollowChange: OnFollowChange
}

export const SocialUserList = ({
  title,
  total,
  users,
  emptyMessage,
  loading,
  currentPage,
  lastPage,
  onPageChange,
  onFollowChange,
}: SocialUserListProps) => (
  <Card title={`${title} (${total})`}>
    <KeepHeight while={loading} page={currentPage}>
      {loading ? (
        <Loading />
      ) : users.length === 0 ? (
        <p className="py-8 text-center text-slate-600">{emptyMessage}</p>
      ) : (
        <>
          <ul className="divide-y divide-line">
            {users.map((user) => (
              <SocialUserCard key={user.id} user={user} onFollowChange={onFollowChange} />
            ))}
          </ul>
          <Pagination currentPage={currentPage} totalPages={lastPage} onPageChange={onPageChange} />
        </>
      )}
    </KeepHeight>
  </Card>
)
