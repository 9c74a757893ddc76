import { ArrowLeft } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { Link } from 'react-router'
import { Button, buttonClass } from '@/ui/Button'
import { Notice } from '@/ui/Notice'

const backButtonClass = 'mb-3 -ml-4'

/** A link to the parent page, placed above the title. */
export const BackLink = ({ to, label }: { to: string; label: string }) => (
  <Link to={to} className={buttonClass('quiet', backButtonClass)}>
    <ArrowLeft aria-hidden className="size-5" /> {label}
  </Link>
)

/** Looks like `BackLink`, for pages that go back in the browser's history. */
export const BackButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Button look="quiet" className={backButtonClass} onClick={onClick}>
    <ArrowLeft aria-hidden className="size-5" /> {label}
  </Button>
)

/** Shows an error above a form and scrolls to it, because the submit button may be far below. */
export function ErrorBanner({ text }: { text: string }) {
  const banner = useRef<HTMLDivElement>(null)
  useEffect(() => {
    banner.current?.scrollIntoView({ block: 'nearest' })
  }, [text])
  return (
    text && (
      <div ref={banner} className="mb-4 scroll-mt-20">
        <Notice kind="error">{text}</Notice>
      </div>
    )
  )
}
