import { ArrowLeft } from 'lucide-react'
import { Link, type LinkProps } from 'react-router'

interface BackLinkProps extends Omit<LinkProps, 'children'> {
  label: string
}

/** An arrow before the page's title that links to the parent page. */
export const BackLink = ({ label, className = '', ...link }: BackLinkProps) => (
  <Link
    {...link}
    aria-label={label}
    title={label}
    className={`inline-flex size-11 shrink-0 items-center justify-center rounded-full hover:bg-slate-200 ${className}`}
  >
    <ArrowLeft aria-hidden className="size-5" />
  </Link>
)
