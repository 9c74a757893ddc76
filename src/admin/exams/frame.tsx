import { ArrowLeft } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { Link } from 'react-router'
import { Button, buttonClass } from '@/ui/Button'
import { Notice } from '@/ui/Notice'

const place = 'mb-3 -ml-4'

/** Stands above the title and leads to the page above. */
export const BackTo = ({ to, label }: { to: string; label: string }) => (
  <Link to={to} className={buttonClass('quiet', place)}>
    <ArrowLeft aria-hidden className="size-5" /> {label}
  </Link>
)

/** The same for pages that lead one step back, wherever that is. */
export const BackButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <Button look="quiet" className={place} onClick={onClick}>
    <ArrowLeft aria-hidden className="size-5" /> {label}
  </Button>
)

/** What went wrong, above a form whose button may stand far below. */
export function Banner({ text }: { text: string }) {
  const box = useRef<HTMLDivElement>(null)
  useEffect(() => {
    box.current?.scrollIntoView({ block: 'nearest' })
  }, [text])
  return (
    text && (
      <div ref={box} className="mb-4 scroll-mt-20">
        <Notice kind="error">{text}</Notice>
      </div>
    )
  )
}
