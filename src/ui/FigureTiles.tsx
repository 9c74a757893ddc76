import type { ReactNode } from 'react'

/** Shows numbers side by side, each above its label. */
export const FigureTiles = ({ figures }: { figures: [label: string, figure: ReactNode][] }) => (
  <dl className="grid grid-cols-[repeat(auto-fit,minmax(4.5rem,1fr))] gap-3 text-center">
    {figures.map(([label, figure]) => (
      <div
        key={label}
        className="relative flex flex-col-reverse justify-end rounded-xl bg-slate-50 p-3"
      >
        <dt className="text-xs text-slate-600 sm:text-sm">{label}</dt>
        <dd className="text-2xl font-bold">{figure}</dd>
      </div>
    ))}
  </dl>
)
