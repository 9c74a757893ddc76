import { ArrowLeft } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { Link } from 'react-router'
import { addressOf, addresses } from '@/addresses'
import { IfLoadFailed } from '@/ui/LoadFailure'
import { PageHeader } from '@/ui/PageHeader'
import { createTimeFormatter } from '@/ui/times'
import { type SocialUser, getErrorMessage } from './service'

/** The layout of the community pages, whose texts are Vietnamese in every interface language. */
export const SocialPage = ({
  title,
  isHub = false,
  children,
  side,
}: {
  title?: string
  isHub?: boolean
  children: ReactNode
  side?: ReactNode
}) => (
  <div lang="vi">
    {!isHub && (
      <Link
        to={addresses.social}
        className="mb-3 inline-flex min-h-10 items-center gap-2 font-medium text-link hover:underline"
      >
        <ArrowLeft aria-hidden className="size-5" />
        Quay lại Cộng đồng
      </Link>
    )}
    {title && <PageHeader title={title} className="mb-5" />}
    <div className="grid items-start gap-5 lg:grid-cols-3">
      <div className="min-w-0 space-y-5 lg:col-span-2">{children}</div>
      <div className="min-w-0 space-y-5">{side}</div>
    </div>
  </div>
)

export const Card = ({ title, children }: { title?: string; children: ReactNode }) => (
  <section className="rounded-2xl bg-white p-5 shadow-sm">
    {title && <h2 className="mb-4 text-lg font-bold">{title}</h2>}
    {children}
  </section>
)

/** Shows grey bars while rows are loading. */
export const RowPlaceholders = ({ rows }: { rows: number }) => (
  <div role="status" className="animate-pulse space-y-3">
    <span className="sr-only">Đang tải</span>
    {Array.from({ length: rows }, (_, i) => (
      // oxlint-disable-next-line react/no-array-index-key -- they are all alike
      <div key={i} className="h-12 rounded-xl bg-slate-200" />
    ))}
  </div>
)

interface LoadErrorProps extends Pick<ComponentProps<typeof IfLoadFailed>, 'of'> {
  /** Shown unless the server said why it refused the request. */
  text: string
}

export const LoadError = ({ of: loaded, text }: LoadErrorProps) => (
  <IfLoadFailed of={loaded} retryLabel="Thử lại">
    {getErrorMessage(loaded.failure, text)}
  </IfLoadFailed>
)

export const UserPicture = ({
  user,
  className = 'size-11',
}: {
  user: Pick<SocialUser, 'avatar'> | null | undefined
  className?: string
}) => (
  <img
    src={user?.avatar || '/images/default-avatar.png'}
    alt=""
    className={`shrink-0 rounded-full object-cover ${className}`}
  />
)

/** Renders nothing if the user has deleted their account. */
export const UserLink = ({ user }: { user: Pick<SocialUser, 'id' | 'name'> | null | undefined }) =>
  user && (
    <Link
      to={addressOf('socialProfile', { userId: user.id })}
      className="font-semibold wrap-anywhere text-slate-900 hover:underline"
    >
      {user.name}
    </Link>
  )

/** Shows whether a user follows the learner, and whether they follow each other. */
export const FollowBadges = ({ user }: { user: Pick<SocialUser, 'is_follower' | 'is_mutual'> }) => (
  <>
    {user.is_follower && <Badge className="bg-slate-100 text-slate-700">Theo dõi bạn</Badge>}
    {user.is_mutual && <Badge className="bg-green-100 text-green-900">Bạn bè</Badge>}
  </>
)

const Badge = ({ className, children }: { className: string; children: ReactNode }) => (
  <span className={`rounded-full px-2 py-0.5 text-xs font-medium ${className}`}>{children}</span>
)

export const formatShortDate = createTimeFormatter((time) => time.toLocaleDateString('vi-VN'), '')
