import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { buttonClass } from '@/ui/Button'

interface Props {
  icon: LucideIcon
  /** True while the card can't be answered. */
  isDisabled: boolean
  /** Marks the answer that was given earlier. */
  isChosen?: boolean
  onClick: () => void
  children: ReactNode
}

/** A button below a card with one of the possible answers. */
export const AnswerButton = ({ icon: Icon, isDisabled, isChosen, onClick, children }: Props) => (
  <button
    type="button"
    // With `disabled`, the button would lose the focus after each card.
    aria-disabled={isDisabled}
    aria-pressed={isChosen}
    className={buttonClass(isChosen ? 'primary' : 'secondary', 'min-h-12')}
    onClick={() => {
      if (!isDisabled) onClick()
    }}
  >
    <Icon aria-hidden className="size-5" />
    {children}
  </button>
)
