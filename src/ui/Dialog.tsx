import { Dialog as Base } from '@base-ui/react/dialog'
import { X } from 'lucide-react'
import { type ReactNode, createContext, use, useEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { useBackButton } from './backButton'
import { IconButton } from './Button'
import { findTopDialog } from './dismiss'
import { useNoPullToReload } from './pullToReload'

export interface DialogProps {
  open: boolean
  title: ReactNode
  /**
   * Called when the user wants to close the dialog. The parent then sets `open` to false. Without
   * this callback there is no close button.
   */
  onClose?: () => void
  children: ReactNode
  /** Buttons that stay visible below long content. */
  footer?: ReactNode
  /** Classes that set the width. */
  width?: string
  /** Whether Escape, Android's back button and a click on the backdrop call `onClose`. */
  dismissable?: boolean
  /** Keeps the dialog open while a request runs. */
  isBusy?: boolean
  closeLabel?: string
  /** Shows the dialog as a panel along the right edge of the window. */
  isDrawer?: boolean
  /**
   * For content without controls: the content receives the focus, so that the keyboard can scroll
   * it.
   */
  isText?: boolean
}

const FooterContainer = createContext<HTMLElement | null>(null)

/**
 * Moves buttons from a dialog's content into its footer, where they stay visible. Outside dialogs,
 * the buttons stay where they are.
 */
export function DialogFooter({ children }: { children: ReactNode }) {
  const container = use(FooterContainer)
  return container ? createPortal(children, container) : children
}

const FocusContent = createContext<() => void>(() => {})

/** Moves the focus to the first field of a dialog when the dialog's content has loaded. */
export function useFocusWhenLoaded(hasLoaded: boolean) {
  const focusContent = use(FocusContent)
  const wasLoading = useRef(!hasLoaded)
  useEffect(() => {
    if (hasLoaded && wasLoading.current) focusContent()
    wasLoading.current = !hasLoaded
    // oxlint-disable-next-line react/exhaustive-deps -- once for each load
  }, [hasLoaded])
}

/**
 * A modal dialog. It is rendered in a portal, so a form in a dialog is never inside another form in
 * the document.
 */
export function Dialog({
  open,
  title,
  onClose,
  children,
  footer,
  width = 'max-w-md',
  dismissable = true,
  isBusy = false,
  closeLabel = 'Đóng',
  isDrawer = false,
  isText = false,
}: DialogProps) {
  const content = useRef<HTMLDivElement>(null)
  const [footerElement, setFooterElement] = useState<HTMLElement | null>(null)
  /**
   * Chooses the element that receives the focus when the dialog opens. In a list, this is the current
   * item, which scrolls into view. In a form, this is the first field, unless the focus would open a
   * phone's keyboard. In a dialog that asks for confirmation, it is the first button, which cancels.
   * Text without controls receives the focus itself, so that the user can scroll it with the keyboard.
   */
  const findInitialFocus = () => {
    const contentElement = content.current!
    const currentItem = contentElement.querySelector<HTMLElement>('[aria-current=true]')
    if (currentItem) return currentItem
    const field = contentElement.querySelector<HTMLElement>(
      ':is(input, select, textarea):enabled:not([hidden])',
    )
    if (field) {
      const firstField = contentElement.querySelector<HTMLElement>(
        ':is(input, select, textarea, [aria-pressed]):enabled:not([hidden])',
      )!
      const opensKeyboard = !firstField.matches('[aria-pressed], [type=range]')
      if (!opensKeyboard || window.matchMedia('(pointer: fine)').matches) return firstField
    }
    if (isText) return contentElement
    return (
      (footer && footerElement?.querySelector<HTMLElement>('button:enabled')) ||
      (field
        ? null
        : (contentElement.querySelector<HTMLElement>('[aria-pressed=true]') ??
          contentElement.querySelector<HTMLElement>('button:enabled') ??
          footerElement?.querySelector<HTMLElement>('button:enabled')))
    )
  }

  const closeUnlessBusy = () => {
    // Escape also reaches the dialogs below the one that asks the user to sign in again.
    const isInFront = findTopDialog()?.contains(content.current)
    if (isInFront && !isBusy) onClose?.()
  }
  useBackButton(open, () => {
    if (dismissable) closeUnlessBusy()
  })
  useNoPullToReload(open)

  return (
    <Base.Root
      open={open}
      disablePointerDismissal={!dismissable}
      onOpenChange={(_, { reason }) => {
        if (dismissable || reason !== 'escape-key') closeUnlessBusy()
      }}
    >
      <Base.Portal>
        <Base.Backdrop className="fixed inset-0 z-50 bg-slate-900/60" />
        <Base.Viewport
          className={`fixed inset-0 z-50 flex ${isDrawer ? 'justify-end' : 'items-center justify-center p-4 low:py-2'}`}
        >
          <Base.Popup
            initialFocus={findInitialFocus}
            className={`animate-rise flex w-full flex-col bg-white shadow-xl outline-none ${width} ${
              isDrawer ? 'h-dvh' : 'max-h-[90dvh] rounded-2xl low:max-h-[calc(100dvh-1rem)]'
            }`}
          >
            <header className="flex min-h-14 shrink-0 items-center justify-between gap-3 border-b border-line py-2 pr-2 pl-5 low:min-h-12 low:py-1">
              <Base.Title className="text-lg font-semibold">{title}</Base.Title>
              {onClose && (
                <IconButton
                  icon={X}
                  label={closeLabel}
                  // Without `disabled`, this button keeps the focus in the dialog while a request runs.
                  aria-disabled={isBusy}
                  onClick={() => isBusy || onClose()}
                />
              )}
            </header>
            <div
              ref={content}
              // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- what scrolls must be reachable by keyboard
              tabIndex={isText ? 0 : undefined}
              // Without `overscroll-contain`: while a phone's keyboard is open, dragging the content must also move the
              // visible part of the page, because the dialog's buttons can be behind the keyboard.
              className="grow overflow-y-auto p-5 -outline-offset-4 low:py-3"
            >
              <FocusContent value={() => findInitialFocus()?.focus()}>
                <FooterContainer value={footerElement}>{children}</FooterContainer>
              </FocusContent>
            </div>
            <footer
              ref={setFooterElement}
              className="flex shrink-0 flex-wrap justify-end gap-3 border-t border-line px-5 py-3 empty:hidden"
            >
              {footer}
            </footer>
          </Base.Popup>
        </Base.Viewport>
      </Base.Portal>
    </Base.Root>
  )
}
