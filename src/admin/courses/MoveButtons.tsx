import { ArrowDown, ArrowUp } from 'lucide-react'
import type { MouseEvent } from 'react'
import { flushSync } from 'react-dom'
import { IconButton } from '@/ui/Button'
import { noteMovedButton } from '@/ui/doublePress'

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
    const getTop = () => button.getBoundingClientRect().top
    const oldTop = getTop()
    flushSync(() => onMove(offset))
    window.scrollBy(0, getTop() - oldTop)
    // Near its ends, the page can't scroll so far. The next press would hit another row there, and undo the move.
    if (Math.abs(getTop() - oldTop) > 1) noteMovedButton()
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
