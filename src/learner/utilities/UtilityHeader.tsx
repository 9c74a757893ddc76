import { ChevronLeft } from 'lucide-react'
import { Link } from 'react-router'
import { addresses } from '@/addresses'

interface UtilityHeaderProps {
  title: string
  subtitle: string
  /** What the way back to the tools says. */
  back: string
}

export const UtilityHeader = ({ title, subtitle, back }: UtilityHeaderProps) => (
  <header>
    <Link
      to={addresses.utilities}
      className="-ml-1 inline-flex min-h-11 items-center gap-1 font-medium text-link"
    >
      <ChevronLeft aria-hidden className="size-5" /> {back}
    </Link>
    <h1 className="text-2xl font-bold sm:text-3xl">{title}</h1>
    <p className="mt-1 text-slate-600">{subtitle}</p>
  </header>
)
