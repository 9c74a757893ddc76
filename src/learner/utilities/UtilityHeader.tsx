/*
 * Renders the top of a utility's page: a link back to the overview of the utilities, then the page
 * header. Callers pass texts that are already translated.
 */
import { ChevronLeft } from 'lucide-react'
import { Link } from 'react-router'
import { addresses } from '@/addresses'
import { PageHeader } from '@/ui/PageHeader'

interface UtilityHeaderProps {
  title: string
  subtitle: string
  backLabel: string
}

export const UtilityHeader = ({ title, subtitle, backLabel }: UtilityHeaderProps) => (
  <>
    <Link
      to={addresses.utilities}
      className="-ml-1 inline-flex min-h-11 items-center gap-1 font-medium text-link"
    >
      <ChevronLeft aria-hidden className="size-5" /> {backLabel}
    </Link>
    <PageHeader title={title} text={subtitle} />
  </>
)
