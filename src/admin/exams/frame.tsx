import { ArrowLeft } from 'lucide-react'
import { Link } from 'react-router'
import { Button, buttonClass } from '@/ui/Button'
import { returning, useGoBack } from '@/ui/navigation'

const backButtonClass = 'mb-3 -ml-4'

/** A link to the parent page, placed above the title. */
export const ExamBackLink = ({ to, label }: { to: string; label: string }) => (
  <Link to={to} {...returning} className={buttonClass('quiet', backButtonClass)}>
    <ArrowLeft aria-hidden className="size-5" /> {label}
  </Link>
)

/** Looks like `ExamBackLink`, but goes back in the browser's history. Without an earlier page, it opens `to`. */
export const BackButton = ({ to, label }: { to: string; label: string }) => (
  <Button look="quiet" className={backButtonClass} onClick={useGoBack(to)}>
    <ArrowLeft aria-hidden className="size-5" /> {label}
  </Button>
)
