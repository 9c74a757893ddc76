import { ArrowDown, ArrowUp } from 'lucide-react'
import type { MouseEvent } from 'react'
import { flushSync } from 'react-dom'
import { IconButton } from '@/ui/Button'

interface MoveButtonsProps {
  labels: { up: string; down: string }
  index: number
  /** The number of rows in the list. */
  count: number
  disabled: boolean
  onMove: (offset: -1 | 1) => void
}

let lastPressedButton: HTMLElement | undefined

/**
 * The arrows that move a row up or down. The page scrolls by as much as the row has moved, so that the next press at the same
 * place moves the same row again.
 */
export function MoveButtons({ labels, index, count, disabled, onMove }: MoveButtonsProps) {
  function move({ currentTarget: button }: MouseEvent<HTMLElement>, offset: -1 | 1) {
    const row = button.closest('li, tr')!
    const { top } = row.getBoundingClientRect()
    flushSync(() => onMove(offset))
    window.scrollBy(0, row.getBoundingClientRect().top - top)
    // Only this button accepts fast presses: near the ends of the page, which can't scroll further, the next press hits
    // another row and would undo the move.
    delete lastPressedButton?.dataset.fastPresses
    button.dataset.fastPresses = 'all'
    lastPressedButton = button
  }
  return (
    <>
      <IconButton
        icon={ArrowUp}
        label={labels.up}
        disabled={disabled || index === 0}
        onClick={(event) => move(event, -1)}
      />
      <IconButton
        icon={ArrowDown}
        label={labels.down}
        disabled={disabled || index === count - 1}
        onClick={(event) => move(event, 1)}
      />
    </>
  )
}
