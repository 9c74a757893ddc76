import { Tag } from 'lucide-react'
import { useLoaded } from '@/ui/useLoaded'
import { LinkCard, LinkRow, SidebarRow } from './entries'
import { Rotation, type RotationProps } from './Rotation'
import { fetchPublicAffiliateLinks } from './service'

export type AffiliateLayout = 'grid' | 'list' | 'sidebar' | 'carousel' | 'compact'

interface AffiliateAdWidgetProps extends Partial<Pick<RotationProps, 'autoRotate'>> {
  category?: string
  /** The greatest number of links. */
  limit?: number
  className?: string
  title?: string
  showTitle?: boolean
  layout?: AffiliateLayout
  /** Milliseconds that each link shows, in the layouts with one at a time. */
  rotateInterval?: number
}

const pulse = 'animate-pulse rounded-xl bg-slate-200'

/** Links to offers outside, chosen by the server. Without any there is nothing to see. */
export function AffiliateAdWidget({
  category,
  limit = 5,
  className = '',
  title = 'Quảng cáo',
  showTitle = false,
  layout = 'grid',
  autoRotate = true,
  rotateInterval = 5000,
}: AffiliateAdWidgetProps) {
  const { data, loading } = useLoaded({ category, limit }, fetchPublicAffiliateLinks)
  const links = data?.data ?? []

  if (loading) {
    return (
      <div aria-hidden className={className}>
        {layout === 'compact' && <div className={`h-15 ${pulse}`} />}
        {layout === 'carousel' && <div className={`h-50 max-w-80 ${pulse}`} />}
        {layout !== 'compact' && layout !== 'carousel' && (
          <div className="space-y-3">
            <div className={`h-12 ${pulse}`} />
            <div className={`h-12 ${pulse}`} />
            <div className={`h-12 ${pulse}`} />
          </div>
        )}
      </div>
    )
  }
  if (!links.length) return null

  const rows = (Entry: typeof LinkRow) => links.map((link) => <Entry key={link.id} link={link} />)
  const shown = () => {
    if (layout === 'list') return <div className="space-y-3">{rows(LinkRow)}</div>
    if (layout === 'sidebar') return <div className="space-y-2">{rows(SidebarRow)}</div>
    if (layout === 'carousel' || layout === 'compact') {
      const rules = { layout, autoRotate, rotateInterval }
      return <Rotation key={JSON.stringify(rules)} links={links} {...rules} />
    }
    return <div className="grid gap-4 md:grid-cols-2 lg:grid-cols-3">{rows(LinkCard)}</div>
  }
  return (
    <aside lang="vi" aria-label={title} className={className}>
      {showTitle && (
        <h2 className="mb-3 flex items-center gap-2 font-semibold">
          <Tag aria-hidden className="size-5" /> {title}
        </h2>
      )}
      {shown()}
    </aside>
  )
}
