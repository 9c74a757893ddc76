/*
 * Renders a single advertising link as a card, a row or a narrow sidebar row, and provides the
 * parts that the rotating layouts share. Each form is wrapped in `AdLink`, so the whole entry is
 * clickable and its clicks are counted. Pictures, descriptions and categories are optional and
 * simply drop out, so the layouts must also work without them.
 */
import { ExternalLink } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { SafeLink } from '@/ui/SafeLink'
import { type AffiliateLink, trackAffiliateClick } from './service'

export interface EntryProps {
  link: AffiliateLink
}

/** Opens the link in a new tab and reports the click to the server. */
export const AdLink = ({
  link,
  className,
  children,
}: EntryProps & { className: string; children: ReactNode }) => (
  <SafeLink
    href={link.url}
    className={className}
    onClick={() => {
      // Nothing waits for the report, so the browser opens the tab within the same click. Without
      // the `catch`, a failed report would become an unhandled rejection.
      trackAffiliateClick(link.id).catch(() => {}) // the request has already logged the error
    }}
  >
    {children}
  </SafeLink>
)

/** Renders nothing if there is no picture or if loading it fails. */
export function Picture({ link, className }: EntryProps & { className: string }) {
  // Stays set until the component is unmounted, so callers key their entries by link id to give
  // another link a fresh start.
  const [isBroken, setBroken] = useState(false)
  if (!link.image_url || isBroken) return null
  return (
    <img
      src={link.image_url}
      alt={link.title}
      loading="lazy"
      onError={() => setBroken(true)}
      className={`shrink-0 object-cover ${className}`}
    />
  )
}

/**
 * A missing or empty category is returned as it is, and React renders nothing for null, undefined
 * or an empty string.
 */
export const Category = ({ link }: EntryProps) =>
  link.category && (
    <span className="shrink-0 rounded-full bg-slate-100 px-2.5 py-0.5 text-xs text-slate-700">
      {link.category}
    </span>
  )

const cardClass = 'rounded-xl border border-line bg-white transition-shadow hover:shadow-md'

/**
 * `mt-auto` pushes the last line to the bottom, so it lines up across cards of equal height.
 * `ml-auto` keeps the icon on the right even without a category.
 */
export const LinkCard = ({ link }: EntryProps) => (
  <AdLink link={link} className={`flex flex-col overflow-hidden ${cardClass}`}>
    <Picture link={link} className="h-32 w-full" />
    <span className="flex grow flex-col gap-2 p-4">
      <span className="line-clamp-2 font-semibold">{link.title}</span>
      {link.description && (
        <span className="line-clamp-2 text-sm text-slate-600">{link.description}</span>
      )}
      <span className="mt-auto flex items-center justify-between">
        <Category link={link} />
        <ExternalLink aria-hidden className="ml-auto size-4" />
      </span>
    </span>
  </AdLink>
)

/**
 * `min-w-0` is needed for `truncate`, because a flex item otherwise does not get narrower than its
 * text.
 */
export const LinkRow = ({ link }: EntryProps) => (
  <AdLink link={link} className={`flex items-center gap-3 p-3 ${cardClass}`}>
    <Picture link={link} className="size-14 rounded-lg" />
    <span className="min-w-0 grow">
      <span className="block truncate font-semibold">{link.title}</span>
      {link.description && (
        <span className="block truncate text-sm text-slate-600">{link.description}</span>
      )}
      <Category link={link} />
    </span>
    <ExternalLink aria-hidden className="size-5 shrink-0" />
  </AdLink>
)

/**
 * Leaves out the description and allows two lines for the title, as a sidebar has little width.
 */
export const SidebarRow = ({ link }: EntryProps) => (
  <AdLink link={link} className={`flex items-center gap-2 p-2 text-sm ${cardClass}`}>
    <Picture link={link} className="size-10 rounded-lg" />
    <span className="min-w-0 grow">
      <span className="line-clamp-2 font-medium">{link.title}</span>
      <Category link={link} />
    </span>
    <ExternalLink aria-hidden className="size-4 shrink-0" />
  </AdLink>
)
