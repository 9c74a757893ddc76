import type { ReactNode } from 'react'
import { BackLink } from './BackLink'

interface PageHeaderProps {
  icon?: ReactNode
  title: ReactNode
  /** What stands under the title. */
  text?: ReactNode
  /** The page above. */
  back?: { to: string; label: string }
  /** The page's buttons. */
  children?: ReactNode
  className?: string
}

/** What a learner's page begins with. */
export const PageHeader = ({
  icon,
  title,
  text,
  back,
  children,
  className = '',
}: PageHeaderProps) => (
  <header className={`flex flex-wrap items-center gap-x-3 gap-y-2 ${className}`}>
    {/* On wide screens the arrow stands in the margin, so that all titles begin at the same edge. */}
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
