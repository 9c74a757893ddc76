import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { formatNumber } from './formats'

interface FigureCardProps {
  icon: LucideIcon
  title: string
  value: number | string | undefined
  details: [label: string, value: number | string | undefined][]
}

export const FigureCard = ({ icon: Icon, title, value, details }: FigureCardProps) => (
  <section className="rounded-xl border border-line p-4">
    <h2 className="flex items-center gap-2 text-sm font-medium text-slate-700">
      <Icon aria-hidden className="size-5 text-brand-strong" />
      {title}
    </h2>
    <p className="my-2 text-3xl font-bold">{value ?? 0}</p>
    <dl className="max-w-xs space-y-1 text-sm">
      {details.map(([label, detail]) => (
        <div key={label} className="flex justify-between gap-3">
          <dt className="text-slate-600">{label}</dt>
          <dd className="font-medium">{detail ?? 0}</dd>
        </div>
      ))}
    </dl>
  </section>
)

/** A compact row of statistics above a list. On narrow screens, a tile takes more room if its number needs it. */
export const Tiles = ({
  columns = 2,
  children,
}: {
  /** Number of columns on narrow screens. */
  columns?: 2 | 3
  children: ReactNode
}) => (
  <div
    className={`mb-3 flex flex-wrap gap-2 *:grow lg:*:flex-auto ${columns === 2 ? '*:basis-2/5' : '*:basis-1/4'}`}
  >
    {children}
  </div>
)

/** A single number with its label, for use inside `Tiles`. */
export const Tile = ({
  icon,
  label,
  value,
}: {
  icon?: ReactNode
  label: string
  value?: ReactNode
}) => (
  <div className="flex items-center gap-2 rounded-xl border border-line p-3 text-sm md:py-1.5">
    {icon}
    <p className="md:flex md:items-baseline md:gap-2">
      <b className="block text-2xl md:text-xl">
        {typeof value === 'number' ? formatNumber(value) : (value ?? 0)}
      </b>
      {label}
    </p>
  </div>
)
