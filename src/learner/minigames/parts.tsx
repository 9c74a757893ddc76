import type { ReactNode } from 'react'

/** A text with a shorter one for the narrowest screens. */
export const Shortened = ({ full, short }: { full: ReactNode; short: ReactNode }) => (
  <>
    <span className="max-[30rem]:hidden">{full}</span>
    <span className="min-[30rem]:hidden">{short}</span>
  </>
)

interface FigureProps {
  label: ReactNode
  children: ReactNode
  className?: string
}

/** One of the numbers that a game shows while it runs. */
export const Figure = ({ label, children, className = '' }: FigureProps) => (
  <p
    className={`min-w-0 grow basis-0 rounded-xl bg-slate-100 px-0.5 py-2 text-center ${className}`}
  >
    <span className="flex min-h-7 items-center justify-center gap-1 text-lg font-bold tabular-nums">
      {children}
    </span>
    <span className="block text-xs text-slate-700">{label}</span>
  </p>
)
