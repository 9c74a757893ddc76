import { ArrowLeft } from 'lucide-react'
import { Link } from 'react-router'

interface BackLinkProps {
  to: string
  label: string
  className?: string
}

/** The arrow before a page's title that leads to the page above it. */
export const BackLink = ({ to, label, className = '' }: BackLinkProps) => (
  <Link
    to={to}
    aria-label={label}
    title={label}
    className={`inline-flex size-11 shrink-0 items-center justify-center rounded-full hover:bg-slate-200 ${className}`}
  >
    <ArrowLeft aria-hidden className="size-5" />
  </Link>
)
