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

/** What a list, a search or a failed load shows in place of its rows; without an icon, the buffalo wonders. */
export function EmptyState({
  icon,
  title,
  children,
}: {
  icon?: ReactNode
  title: ReactNode
  children?: ReactNode
}) {
  return (
    <div className="flex flex-col items-center gap-3 px-4 py-12 text-center text-slate-600">
      {icon ? (
        <span className="grid place-items-center rounded-full bg-orange-100 p-5 text-5xl text-brand-strong has-[img]:bg-transparent has-[img]:p-0">
          {icon}
        </span>
      ) : (
        <Buffalo mood="puzzled" />
      )}
      <p className="text-lg font-semibold text-slate-800">{title}</p>
      {children}
    </div>
  )
}
