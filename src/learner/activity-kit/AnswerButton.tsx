import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { ignoreDoublePress } from '@/ui/action'
import { buttonClass } from '@/ui/Button'

interface Props {
  icon: LucideIcon
  /** The card can't be answered now. */
  isClosed: boolean
  /** Whether it was the answer, on cards that show what was answered. */
  isChosen?: boolean
  onClick: () => void
  children: ReactNode
}

/** One of the answers below a card. */
export const AnswerButton = ({ icon: Icon, isClosed, isChosen, onClick, children }: Props) => (
  <button
    type="button"
    // Truly disabled, it would lose the focus at each card.
    aria-disabled={isClosed}
    aria-pressed={isChosen}
    className={buttonClass(isChosen ? 'primary' : 'secondary', 'min-h-12')}
    {...ignoreDoublePress(() => isClosed || onClick())}
  >
    <Icon aria-hidden className="size-5" />
    {children}
  </button>
)
