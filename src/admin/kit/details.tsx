import { ArrowLeft, Pencil } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { buttonClass } from '@/ui/Button'

/** Links beside the page's title, to the record's form and back to the list. */
export const DetailLinks = ({ editAt, backTo }: { editAt: string; backTo: string }) => (
  <div className="flex flex-wrap gap-2">
    <Link to={editAt} className={buttonClass()}>
      <Pencil aria-hidden className="size-5" /> Chỉnh Sửa
    </Link>
    <Link to={backTo} className={buttonClass('secondary')}>
      <ArrowLeft aria-hidden className="size-5" /> Quay Lại
    </Link>
  </div>
)

interface DetailCardProps {
  title: string
  /** Content at the right end of the title's line. */
  aside?: ReactNode
  className?: string
  children: ReactNode
}

/** A section of a record's detail page. */
export const DetailCard = ({ title, aside, className = '', children }: DetailCardProps) => (
  <section className={`rounded-xl border border-line p-4 ${className}`}>
    <div className="mb-3 flex flex-wrap items-center justify-between gap-3">
      <h2 className="text-lg font-semibold">{title}</h2>
      {aside}
    </div>
    {children}
  </section>
)

export type DetailValue = [label: string, value: ReactNode]

/** Shows a record's values with their labels. */
export const DetailValues = ({ values }: { values: DetailValue[] }) => (
  <dl className="grid gap-4 sm:grid-cols-2">
    {values.map(([label, value]) => (
      <div key={label}>
        <dt className="text-sm text-slate-600">{label}</dt>
        <dd className="whitespace-pre-line">{value}</dd>
      </div>
    ))}
  </dl>
)
