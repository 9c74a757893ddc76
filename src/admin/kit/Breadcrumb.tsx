import { ChevronRight, House } from 'lucide-react'
import { Link } from 'react-router'

export interface BreadcrumbItem {
  label: string
  link?: string
}

/** Links from the console's start page down to a nested page. */
export const Breadcrumb = ({ items }: { items: BreadcrumbItem[] }) => (
  <nav aria-label="Breadcrumb" className="mb-4 text-sm">
    <ol className="flex flex-wrap items-center gap-x-2 gap-y-1">
      {items.map(({ label, link }, i) => (
        // oxlint-disable-next-line react/no-array-index-key -- two levels may share a label
        <li key={i} className="flex items-center gap-2 text-slate-600">
          {i > 0 && <ChevronRight aria-hidden className="size-4 shrink-0" />}
          {link === undefined ? (
            label
          ) : (
            <Link
              to={link}
              className={`inline-flex min-h-6 items-center gap-1.5 hover:underline ${
                i === items.length - 1 ? 'text-link' : ''
              }`}
            >
              {i === 0 && <House aria-hidden className="size-4" />}
              {label}
            </Link>
          )}
        </li>
      ))}
    </ol>
  </nav>
)
