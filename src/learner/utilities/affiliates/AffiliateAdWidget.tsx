/*
 * Loads advertising links for a category and shows them in one of five layouts. While loading, it
 * draws grey placeholders, and without links it renders nothing. The grid, list and sidebar show
 * all links at once through an entry component, while the carousel and the compact strip hand them
 * to `Rotation`, which needs at least one.
 */
import { Tag } from 'lucide-react'
import { useLoaded } from '@/ui/useLoaded'
import { LinkCard, LinkRow, SidebarRow } from './entries'
import { Rotation, type RotationProps } from './Rotation'
import { fetchPublicAffiliateLinks } from './service'

export type AffiliateLayout = 'grid' | 'list' | 'sidebar' | 'carousel' | 'compact'

interface AffiliateAdWidgetProps extends Partial<Pick<RotationProps, 'autoRotate'>> {
  category?: string
  /** The maximum number of links. */
  limit?: number
  className?: string
  title?: string
  showTitle?: boolean
  layout?: AffiliateLayout
  /** How many milliseconds each link is visible in the "carousel" and "compact" layouts. */
  rotateInterval?: number
}

const placeholderClass = 'animate-pulse rounded-xl bg-slate-200'

/** Shows advertising links from the server. Renders nothing if there are none. */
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
  // No response and a response without `data` both become an empty list, so a failed first load
  // leaves no gap on the page.
  const links = data?.data ?? []

  // The heights for "compact" and "carousel" equal those in `Rotation`, so the content below does
  // not jump when the links arrive. Change them together.
  if (loading) {
    return (
      <div aria-hidden className={className}>
        {layout === 'compact' && <div className={`h-15 ${placeholderClass}`} />}
        {layout === 'carousel' && <div className={`h-50 max-w-80 ${placeholderClass}`} />}
        {layout !== 'compact' && layout !== 'carousel' && (
          <div className="space-y-3">
            <div className={`h-12 ${placeholderClass}`} />
            <div className={`h-12 ${placeholderClass}`} />
            <div className={`h-12 ${placeholderClass}`} />
          </div>
        )}
      </div>
    )
  }
  if (!links.length) return null

  // Works with any component that takes just a `link`. The id as key keeps the state of each
  // picture with its own link.
  const renderLinks = (Entry: typeof LinkRow) =>
    links.map((link) => <Entry key={link.id} link={link} />)
  const renderLayout = () => {
    if (layout === 'list') return <div className="space-y-3">{renderLinks(LinkRow)}</div>
    if (layout === 'sidebar') return <div className="space-y-2">{renderLinks(SidebarRow)}</div>
    if (layout === 'carousel' || layout === 'compact') {
      const rotationProps = { links, layout, autoRotate, rotateInterval }
      // The key starts again at the first link when the links or the settings change.
      return <Rotation key={JSON.stringify(rotationProps)} {...rotationProps} />
    }
    return <div className="grid gap-4 md:grid-cols-2 lg:grid-cols-3">{renderLinks(LinkCard)}</div>
  }
  // The default title and the fixed texts in the entries are Vietnamese and not translated, so
  // `lang` tells screen readers how to pronounce them.
  return (
    <aside lang="vi" aria-label={title} className={className}>
      {showTitle && (
        <h2 className="mb-3 flex items-center gap-2 font-semibold">
          <Tag aria-hidden className="size-5" /> {title}
        </h2>
      )}
      {renderLayout()}
    </aside>
  )
}
