import type { ReactNode } from 'react'
import { BackLink } from './BackLink'

interface PageHeaderProps {
  icon?: ReactNode
  title: ReactNode
  /** A line below the title. */
  text?: ReactNode
  /** The link to the parent page. */
  back?: { to: string; label: string }
  /** Buttons beside the title. */
  children?: ReactNode
  className?: string
}

/** The header of a learner's page. */
export const PageHeader = ({
  icon,
  title,
  text,
  back,
  children,
  className = '',
}: PageHeaderProps) => (
  <header className={`flex flex-wrap items-center gap-x-3 gap-y-2 ${className}`}>
    {/* On wide screens the arrow is in the margin, so that the titles of all pages are aligned. */}
    <div className={`relative min-w-0 grow wrap-anywhere ${back ? 'pl-11 xl:pl-0' : ''}`}>
      {back && <BackLink {...back} className="absolute -top-1.5 -left-2 xl:-left-13" />}
      <h1 className="flex items-center gap-2 text-2xl font-bold">
        {icon}
        {title}
      </h1>
      {text && <div className="mt-1 text-sm text-slate-600 sm:text-base">{text}</div>}
    </div>
    {children}
  </header>
)
