import { LoaderCircle } from 'lucide-react'
import type { ReactNode } from 'react'
import { Buffalo } from './Buffalo'

/** Shows a spinner after a short delay, so that it doesn't flash when the response is fast. */
export function Loading({ label, className = 'py-16' }: { label?: ReactNode; className?: string }) {
  return (
    <div
      role="status"
      data-kind="spinner" // tells `scrollPosition.ts` that the page is still loading
      className={`animate-appear flex flex-col items-center justify-center gap-3 text-slate-600 ${className}`}
    >
      <LoaderCircle aria-hidden className="size-8 animate-spin text-brand-strong" />
      {label ?? <span className="sr-only">…</span>}
    </div>
  )
}

/** Takes the place of a list or page that is empty or failed to load. */
export function EmptyState({
  icon,
  picture,
  title,
  children,
}: {
  /** A small icon beside the product's mascot, a buffalo. */
  icon?: ReactNode
  /** Replaces the mascot. */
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
      <div className="text-lg font-semibold text-slate-800">{title}</div>
      {children}
    </div>
  )
}
