import { ArrowDown, ArrowUp } from 'lucide-react'
import type { MouseEvent } from 'react'
import { IconButton } from '@/ui/Button'
import { noteMovedButton } from '@/ui/doublePress'
import { keepInPlace } from '@/ui/keepInPlace'

interface MoveButtonsProps {
  labels: { up: string; down: string }
  index: number
  /** The number of rows in the list. */
  count: number
  disabled: boolean
  onMove: (offset: -1 | 1) => void
}

/**
 * The arrows that move a row up or down. The page scrolls by as much as the row has moved, so that the next press at the same
 * place moves the same row again.
 */
export function MoveButtons({ labels, index, count, disabled, onMove }: MoveButtonsProps) {
  function move({ currentTarget: button }: MouseEvent<HTMLElement>, offset: -1 | 1) {
    // Near its ends, the page can't scroll so far. The next press would hit another row there, and undo the move.
    if (keepInPlace(button, () => onMove(offset))) noteMovedButton()
  }
  return (
    <>
      <IconButton
        icon={ArrowUp}
        label={labels.up}
        data-fast-presses="all"
        disabled={disabled || index === 0}
        onClick={(event) => move(event, -1)}
      />
      <IconButton
        icon={ArrowDown}
        label={labels.down}
        data-fast-presses="all"
        disabled={disabled || index === count - 1}
        onClick={(event) => move(event, 1)}
      />
    </>
  )
}
