import { ArrowLeft } from 'lucide-react'
import { Link } from 'react-router'
import { Button, buttonClass } from '@/ui/Button'

const backButtonClass = 'mb-3 -ml-4'

/** A link to the parent page, placed above the title. */
export const ExamBackLink = ({ to, label }: { to: string; label: string }) => (
  <Link to={to} className={buttonClass('quiet', backButtonClass)}>
    <ArrowLeft aria-hidden className="size-5" /> {label}
  </Link>
)

/** Looks like `ExamBackLink`, for pages that go back in the browser's history. */
export const BackButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Button look="quiet" className={backButtonClass} onClick={onClick}>
    <ArrowLeft aria-hidden className="size-5" /> {label}
  </Button>
)
