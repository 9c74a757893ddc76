import type { ReactNode } from 'react'

/** Shows the short text on very narrow screens, and the full text elsewhere. */
export const ResponsiveText = ({ full, short }: { full: ReactNode; short: ReactNode }) => (
  <>
    <span className="max-[30rem]:hidden">{full}</span>
    <span className="min-[30rem]:hidden">{short}</span>
  </>
)

/**
 * CSS classes for the box around a game's title bar and its numbers. The two are side by side on a phone that is held
 * sideways, so that the playing board fits below.
 */
export const gameTopClass =
  'flex flex-col sideways:flex-row sideways:items-center sideways:gap-2 sideways:*:min-w-0 sideways:*:flex-1'

interface GameStatProps {
  label: ReactNode
  children: ReactNode
  className?: string
}

/** Shows a number of the game, such as the score, with its label. */
export const GameStat = ({ label, children, className = '' }: GameStatProps) => (
  <p
    className={`grow basis-0 rounded-xl bg-slate-100 px-0.5 py-2 text-center low:py-1 ${className}`}
  >
    <span className="flex min-h-7 items-center justify-center gap-1 text-lg font-bold tabular-nums">
      {children}
    </span>
    <span className="block text-xs text-slate-700">{label}</span>
  </p>
)
