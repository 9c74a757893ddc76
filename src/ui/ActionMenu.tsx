import type { LucideIcon } from 'lucide-react'
import { type ComponentProps, type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { useDismiss } from './dismiss'

export interface MenuAction {
  label: string
  icon: LucideIcon
  onChoose: () => void
  /** Shows the action in red, because it can't be undone. */
  isDanger?: boolean
}

interface ActionMenuProps {
  /** Actions that aren't available now can be false, null or undefined. */
  actions: (MenuAction | false | null | undefined)[]
  /** The edge of the button with which the menu is aligned. */
  align?: 'left' | 'right'
  /** Renders the button that opens the menu. */
  children: (
    button: Pick<ComponentProps<'button'>, 'ref' | 'aria-expanded' | 'onClick'>,
  ) => ReactNode
}

export function ActionMenu({ actions, align = 'right', children }: ActionMenuProps) {
  const [isOpen, setIsOpen] = useState(false)
  const button = useRef<HTMLButtonElement>(null)
  const list = useRef<HTMLUListElement>(null)
  const [isAbove, setAbove] = useState(false)
  const [edge, setEdge] = useState(align)
  const dismiss = useDismiss(isOpen, () => setIsOpen(false))
  const chooseAction = ({ onChoose }: MenuAction) => {
    // If the action opens a dialog, the dialog returns the focus to this button when it closes. The
    // clicked menu item no longer exists then.
    button.current?.focus()
    setIsOpen(false)
    onChoose()
  }
  // Open the menu upwards if its end would be below the window or behind the bottom bar. Align it
  // with the button's other edge if it would leave the page sideways.
  useLayoutEffect(() => {
    if (!isOpen) {
      setAbove(false)
      return setEdge(align)
    }
    const { left, right, bottom, height } = list.current!.getBoundingClientRect()
    const elementAtMenuEnd = document.elementFromPoint?.(left + 20, bottom - 4)
    // `scroll-padding-top` is the height of the top bar.
    const { scrollPaddingTop } = getComputedStyle(document.documentElement)
    const roomAbove =
      button.current!.getBoundingClientRect().top - Number.parseFloat(scrollPaddingTop)
    setAbove(!list.current!.contains(elementAtMenuEnd) && roomAbove > height)
    if (left < 0) setEdge('left')
    else if (right > document.documentElement.clientWidth) setEdge('right')
  }, [isOpen, align])
  return (
    <div className="relative h-fit shrink-0" {...dismiss}>
      {children({
        ref: button,
        'aria-expanded': isOpen,
        onClick: () => setIsOpen(!isOpen),
      })}
      {isOpen && (
        <ul
          ref={list}
          className={`animate-rise absolute ${isAbove ? 'bottom-full' : 'top-full'} z-20 my-1 w-max max-w-72 min-w-44 rounded-xl border border-line bg-white p-1 shadow-lg ${edge === 'left' ? 'left-0' : 'right-0'}`}
        >
          {actions.map(
            (action) =>
              action && (
                <li key={action.label}>
                  <button
                    type="button"
                    className={`flex min-h-11 w-full items-center gap-3 rounded-lg px-3 text-left text-base font-normal hover:bg-slate-100 ${action.isDanger ? 'text-red-700' : 'text-slate-800'}`}
                    onClick={() => chooseAction(action)}
                  >
                    <action.icon aria-hidden className="size-5 shrink-0" /> {action.label}
                  </button>
                </li>
              ),
          )}
        </ul>
      )}
    </div>
  )
}
