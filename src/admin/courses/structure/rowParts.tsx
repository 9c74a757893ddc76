import { ChevronRight, type LucideIcon } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import { Badge, Thumbnail } from '@/admin/kit/parts'
import { Button } from '@/ui/Button'

export const RowButton = ({
  icon: Icon,
  className = '',
  children,
  ...rest
}: ComponentProps<typeof Button> & { icon: LucideIcon }) => (
  <Button
    look="secondary"
    {...rest}
    className={`!min-h-9 !gap-1.5 !px-3 !py-1 text-sm dense:!px-1.5 ${className}`}
  >
    <Icon aria-hidden className="size-4" /> {children}
  </Button>
)

interface CoursePartHeaderProps {
  coursePart: {
    name: string
    description?: string | null
    thumbnail?: string | null
    order?: number | null
  }
  badge: string
  /** The line below the name, such as the number of lessons. */
  summary: ReactNode
  isOpen: boolean
  onToggle: () => void
  /** The buttons of the row. */
  children: ReactNode
}

/** The row of a unit or topic. Pressing it expands or collapses its content. */
export const CoursePartHeader = ({
  coursePart: { name, description, thumbnail, order },
  badge,
  summary,
  isOpen,
  onToggle,
  children,
}: CoursePartHeaderProps) => (
  <div className="flex flex-wrap items-center gap-3 p-3">
    <button
      type="button"
      aria-expanded={isOpen}
      onClick={onToggle}
      className="flex min-h-11 min-w-0 grow basis-64 items-center gap-3 rounded-lg text-left hover:bg-slate-100"
    >
      <ChevronRight
        aria-hidden
        className={`size-5 shrink-0 transition-transform ${isOpen ? 'rotate-90' : ''}`}
      />
      {thumbnail && <Thumbnail of={thumbnail} />}
      <span className="min-w-0">
        <span className="flex flex-wrap items-center gap-2">
          <b className="font-semibold wrap-anywhere">{name}</b>
          <Badge tone="purple">
            {badge} {order || 1}
          </Badge>
        </span>
        {description && <span className="block text-sm text-slate-600">{description}</span>}
        <span className="block text-sm text-slate-600">{summary}</span>
      </span>
    </button>
    <div className="flex flex-wrap gap-2">{children}</div>
  </div>
)
