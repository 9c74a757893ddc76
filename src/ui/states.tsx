import { LoaderCircle } from 'lucide-react'
import type { ReactNode } from 'react'
import { Buffalo } from './Buffalo'

/** The sign that something is on its way. It shows after a moment, so that quick answers don't flash. */
export function Loading({ label, className = 'py-16' }: { label?: ReactNode; className?: string }) {
  return (
    <div
      role="status"
      className={`animate-appear flex flex-col items-center justify-center gap-3 text-slate-600 ${className}`}
    >
      <LoaderCircle aria-hidden className="size-8 animate-spin text-brand-strong" />
      {label ?? <span className="sr-only">…</span>}
    </div>
  )
}

/** What a list, a search or a failed load shows in place of its rows. */
export function EmptyState({
  icon,
  picture,
  title,
  children,
}: {
  /** What the buffalo thinks of. */
  icon?: ReactNode
  /** Stands in the buffalo's place. */
  picture?: ReactNode
  title: ReactNode
  children?: ReactNode
}) {
  return (
    <div className="flex flex-col items-center gap-3 px-4 py-12 text-center text-slate-600">
      {picture ?? (
        <span className="relative">
          <Buffalo mood="puzzled" />
          {icon && (
            <span className="absolute -top-3 -right-3 grid size-12 place-items-center rounded-full bg-orange-100 text-2xl text-brand-strong [&>svg]:size-6">
              {icon}
            </span>
          )}
        </span>
      )}
      <p className="text-lg font-semibold text-slate-800">{title}</p>
      {children}
    </div>
  )
}
