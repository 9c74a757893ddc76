import type { ReactNode } from 'react'

/** Shows numbers side by side, each above its label. */
export const FigureTiles = ({ figures }: { figures: [label: string, figure: ReactNode][] }) => (
  <dl className="flex flex-wrap gap-3 text-center">
    {figures.map(([label, figure]) => (
      <div
        key={label}
        className="relative flex flex-1 basis-[4.5rem] flex-col-reverse justify-end rounded-xl bg-slate-50 px-1 py-3"
      >
        <dt className="text-xs text-slate-600 sm:text-sm">{label}</dt>
        <dd className="text-xl font-bold whitespace-nowrap sm:text-2xl">{figure}</dd>
      </div>
    ))}
  </dl>
)
