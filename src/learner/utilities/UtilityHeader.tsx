import { ChevronLeft } from 'lucide-react'
import { Link } from 'react-router'
import { addresses } from '@/addresses'
import { PageHeader } from '@/ui/PageHeader'

interface UtilityHeaderProps {
  title: string
  subtitle: string
  /** What the way back to the tools says. */
  back: string
}

export const UtilityHeader = ({ title, subtitle, back }: UtilityHeaderProps) => (
  <>
    <Link
      to={addresses.utilities}
      className="-ml-1 inline-flex min-h-11 items-center gap-1 font-medium text-link"
    >
      <ChevronLeft aria-hidden className="size-5" /> {back}
    </Link>
    <PageHeader title={title} text={subtitle} />
  </>
)
