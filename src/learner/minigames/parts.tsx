import type { ReactNode } from 'react'

/** Shows the short text on very narrow screens, and the full text elsewhere. */
export const ResponsiveText = ({ full, short }: { full: ReactNode; short: ReactNode }) => (
  <>
    <span className="max-[30rem]:hidden">{full}</span>
    <span className="min-[30rem]:hidden">{short}</span>
  </>
)

interface GameStatProps {
  label: ReactNode
  children: ReactNode
  className?: string
}

/** Shows a number of the game, such as the score, with its label. */
export const GameStat = ({ label, children, className = '' }: GameStatProps) => (
  <p
    className={`min-w-0 grow basis-0 rounded-xl bg-slate-100 px-0.5 py-2 text-center ${className}`}
  >
    <span className="flex min-h-7 items-center justify-center gap-1 text-lg font-bold tabular-nums">
      {children}
    </span>
    <span className="block text-xs text-slate-700">{label}</span>
  </p>
)
